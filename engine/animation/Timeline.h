#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/scene/Template.h"

#include <vector>

namespace keepfront {

class Timeline;

// One line of what happens while a timeline plays. It stands on the timeline's object.
class TimelineTrack : public Component {
public:
    virtual void Begin(Timeline&, float) {}
    virtual void Play(float from, float to) = 0;
    virtual void End() {}
};

// Plays the tracks beside it, from its first frame on.
class Timeline : public Component {
public:
    float length = 1;  // seconds
    float speed = 1;
    bool needsEyes = false;  // where nobody can see it, it is over at once
    Event<> onEnd;
    FIELDS(length, speed, needsEyes, onEnd)

    void Play(float from = 0);
    void Stop();  // nobody is told

protected:
    void OnStart() override { Play(); }
    void OnUpdate() override;
    void OnDisable() override { Stop(); }

private:
    float time = 0;
    bool isPlaying = false;
};

// A stretch of a track. It may come in and go out little by little: two that overlap become one another.
template <class Behaviour>
struct TimelineClip {
    float start = 0, length = 1, easeIn = 0, easeOut = 0;  // seconds
    Behaviour behaviour;
    FIELDS(start, length, easeIn, easeOut, behaviour)

    float WeightAt(float time) const {
        auto part = [](float passed, float of) { return of > 0 ? glm::smoothstep(0.0f, of, passed) : 1.0f; };
        float since = time - start, left = start + length - time;
        return since < 0 || left <= 0 ? 0 : part(since, easeIn) * part(left, easeOut);
    }
};

// A clip with its share in this moment: 0 while it doesn't play.
template <class Behaviour>
struct PlayingClip {
    Behaviour clip;
    float weight = 0;
};

template <class Behaviour>
std::vector<PlayingClip<Behaviour>> ClipsAt(float time, const std::vector<TimelineClip<Behaviour>>& clips) {
    std::vector<PlayingClip<Behaviour>> all;
    for (const auto& one : clips) all.push_back({one.behaviour, one.WeightAt(time)});
    return all;
}

// A moment of a track.
struct TimelineMarker {
    float time = 0;
    bool retroactive = false;  // also told when the timeline begins later
    bool emitOnce = false;     // not again when it is played again
    bool wasEmitted = false;
    FIELDS(time, retroactive, emitOnce)
};

template <class Marker>
class MarkerTrack : public TimelineTrack {
public:
    std::vector<Marker> markers;
    FIELDS(markers)

    void Begin(Timeline&, float from) override {
        for (Marker& one : markers) {
            if (one.time == from || (one.retroactive && one.time < from)) Tell(one);
        }
    }
    void Play(float from, float to) override {
        for (Marker& one : markers) {
            if (from < one.time && one.time <= to) Tell(one);
        }
    }

protected:
    virtual void OnMarker(const Marker& marker) = 0;

private:
    void Tell(Marker& marker) {
        if (!std::exchange(marker.wasEmitted, true) || !marker.emitOnce) OnMarker(marker);
    }
};

struct SignalEmitter : TimelineMarker {
    Event<> onSignal;
    FIELDS_OF(TimelineMarker, onSignal)
};

// Calls what a template binds to its moments.
class SignalTrack final : public MarkerTrack<SignalEmitter> {
    void OnMarker(const SignalEmitter& marker) override { marker.onSignal(); }
};

}  // namespace keepfront
