/*
 * Blends the playing clips into one speed for the timeline and one for the game. The speeds found
 * at construction are the base for each frame, so changes do not pile up.
 */
#include "dormant/time/TimeDilation.h"

#include "engine/core/Time.h"

namespace keepfront {

COMPONENT(TimeDilationTrack)

TimeDilationMixerBehaviour::TimeDilationMixerBehaviour(Timeline& timeline)
    : timeline(timeline), originalTimelineTimeScale(timeline.speed), originalGlobalTimeScale(Time::Scale()) {}

void TimeDilationMixerBehaviour::ProcessFrame(std::span<const PlayingClip<TimeDilationBehaviour>> inputs) {
    float own = 0, global = 0, weights = 0;
    for (const auto& [clip, weight] : inputs) {
        own += weight * clip.timeScale;
        global += weight * clip.globalTimeScale;
        weights += weight;
    }
    auto blend = [share = std::clamp(weights, 0.0f, 1.0f)](float original, float wanted) {
        // With no clips the share is 0 and the original returns, which is how the track ends.
        // Weights 0.25 and 0.75 on scales 1 and 0.5 give 0.625. The floor keeps the speed above
        // zero.
        return std::max(original + share * (wanted - original), MIN_SPEED);
    };
    timeline.speed = blend(originalTimelineTimeScale, own);
    Time::SetScale(blend(originalGlobalTimeScale, global));
}

void TimeDilationMixerBehaviour::ResetTimeScale(std::span<PlayingClip<TimeDilationBehaviour>> inputs) const {
    for (auto& input : inputs) input.clip = {originalTimelineTimeScale, originalGlobalTimeScale};
}

}  // namespace keepfront
