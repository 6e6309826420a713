/*
 * Moves a timeline's clock and hands each frame's stretch of time to the tracks on its object.
 */
#include "engine/animation/Timeline.h"

#include "engine/core/Time.h"
#include "engine/render/Renderer.h"

namespace keepfront {

COMPONENT(SignalTrack)
COMPONENT(Timeline)

void Timeline::Play(float from) {
    Stop();
    time = from;
    isPlaying = true;
    for (auto* track : GetObject().GetAll<TimelineTrack>()) track->Begin(*this, from);
}

void Timeline::Stop() {
    if (!std::exchange(isPlaying, false)) return;
    for (auto* track : GetObject().GetAll<TimelineTrack>()) track->End();
}

void Timeline::OnUpdate() {
    if (!isPlaying) return;
    const float before = time;
    time = std::min(time + Time::Delta() * speed, length);
    if (needsEyes && Renderer::Current().IsSilent()) {
        time = length;
    } else {
        for (auto* track : GetObject().GetAll<TimelineTrack>()) track->Play(before, time);
    }
    // A track may have stopped or restarted the timeline in Play, so both are looked at again.
    // Stop comes before onEnd, so that a listener can Play anew without being stopped afterwards.
    if (!isPlaying || time < length) return;
    Stop();
    onEnd();
}

}  // namespace keepfront
