#pragma once

#include "engine/animation/Timeline.h"

#include <optional>
#include <span>

namespace keepfront {

struct TimeDilationBehaviour {
    float timeScale = 1;        // of the timeline
    float globalTimeScale = 1;  // of the game
    FIELDS(timeScale, globalTimeScale)
};
using TimeDilationAsset = TimelineClip<TimeDilationBehaviour>;

// Slows or hurries a timeline and the game as the track's clips say, and returns to how they were before.
class TimeDilationMixerBehaviour {
public:
    static constexpr float MIN_SPEED = 0.0001f;

    explicit TimeDilationMixerBehaviour(Timeline& timeline);

    void ProcessFrame(std::span<const PlayingClip<TimeDilationBehaviour>> inputs);
    void ResetTimeScale(std::span<PlayingClip<TimeDilationBehaviour>> inputs) const;

private:
    Timeline& timeline;
    float originalTimelineTimeScale, originalGlobalTimeScale;
};

class TimeDilationTrack final : public TimelineTrack {
public:
    std::vector<TimeDilationAsset> clips;
    FIELDS(clips)

    void Begin(Timeline& timeline, float) override { mixer.emplace(timeline); }
    void Play(float, float to) override { mixer->ProcessFrame(ClipsAt(to, clips)); }
    void End() override { mixer->ProcessFrame({}); }

private:
    std::optional<TimeDilationMixerBehaviour> mixer;  // while it plays
};

}  // namespace keepfront
