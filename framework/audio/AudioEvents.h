/*
 * Declares the playable kinds of AudioEventBase: one source, a weighted choice, a sequence and a
 * change of the mixer. They differ in how Play chooses targetSource and in what OnUpdate does once
 * it has ended; the rest of a play is the base's.
 */
#pragma once

#include "framework/audio/AudioEventBase.h"

namespace keepfront {

// Plays its one source.
class AudioEvent : public AudioEventBase {
public:
    Ref<AudioSource> audioSource;
    FIELDS_OF(AudioEventBase, audioSource)

    void Play() override;
    void ForceNoLoopAndPlayOnAwake() override;

protected:
    void OnUpdate() override;

private:
    // Empty until the first play, which fills it through Restore.
    std::optional<Original> original;
};

struct AudioRandomWeight {
    Ref<AudioSource> audioSource;
    // Relative to the other weights: 1 beside 3 is drawn a quarter of the time, before
    // avoidRepeatFactor.
    int32_t weight = 1;
    FIELDS(audioSource, weight)
};

// Plays one of several sources, drawn by weight.
class AudioRandom final : public AudioEventBase {
public:
    std::vector<AudioRandomWeight> container;
    float avoidRepeatFactor = 0;  // 1: never the same twice
    FIELDS_OF(AudioEventBase, container, avoidRepeatFactor)

    void Play() override;
    void ForceNoLoopAndPlayOnAwake() override;

protected:
    void OnUpdate() override;

private:
    // One for each entry of container, at the same index.
    std::vector<std::optional<Original>> originals;

    AudioSource* Pick() const;
};

// Plays its sources one after another.
class AudioSequence final : public AudioEventBase {
public:
    std::vector<Ref<AudioSource>> sequence;
    FIELDS_OF(AudioEventBase, sequence)

    void Play() override;
    void ForceNoLoopAndPlayOnAwake() override;

protected:
    void OnUpdate() override;
    bool ShouldInitiateFadeout(const AudioSource& source) const override;

private:
    std::vector<std::optional<Original>> originals;
    // Index of targetSource in sequence; the two must move together.
    size_t currentSource = 0;
};

// Changes the mixer instead of sounding.
class AudioSnapshotEvent final : public AudioEventBase {
public:
    Ref<AudioMixerSnapshot> snapshot;
    float transitionTime = 0;
    FIELDS_OF(AudioEventBase, snapshot, transitionTime)

    void Play() override;
    // Play has already finished the event, so there is nothing left to stop.
    void Stop(float) override {}
    void ForceNoLoopAndPlayOnAwake() override {}
};

}  // namespace keepfront
