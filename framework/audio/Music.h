#pragma once

#include "framework/audio/AudioEvents.h"

namespace keepfront {

// One music at a time: the next one waits until the last has faded. It plays on until it is stopped.
class Music final : public AudioEvent {
public:
    Ref<AudioSource> extraIntro;  // heard once, before the rest
    FIELDS_OF(AudioEvent, extraIntro)

    static Music* Current();

    void Play() override;
    void Stop(float fadeOutTime) override;
    void Pause(bool pause) override;
    void FinishEvent() override;

protected:
    void OnUpdate() override;
    void OnDisable() override;
    void RestartLoop() override;
    bool ShouldInitiateFadeout(const AudioSource&) const override { return false; }

private:
    Ref<AudioSource> mainClipReference;
    bool playingIntro = false;

    void HandleIfMusicIsPlaying();
};

}  // namespace keepfront
