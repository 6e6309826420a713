/*
 * Lets a timeline move an object along splines. The track finds the clips under way and hands them
 * with their weights to a mixer made for that one call, so nothing is kept between frames.
 */
#pragma once

#include "engine/animation/Spline.h"
#include "engine/animation/Timeline.h"

#include <span>

namespace keepfront {

struct PositionOnSplineBehaviour {
    Ref<Spline> spline;
    float normalizedT = 0;
    FIELDS(spline, normalizedT)
};
using PositionOnSplineAsset = TimelineClip<PositionOnSplineBehaviour>;

// Moves an object along the splines of a track's clips.
class PositionOnSplineMixerBehaviour {
public:
    // When false, the object keeps the rotation it has.
    bool RotateToSpline = false;

    // Leaves the object alone if bound is null or no clip has both a weight and a spline.
    void ProcessFrame(std::span<const PlayingClip<PositionOnSplineBehaviour>> inputs, Transform* bound) const;
};

class PositionOnSplineTrack final : public TimelineTrack {
public:
    Ref<SceneObject> bound;  // who is moved
    bool rotateToSpline = false;
    std::vector<PositionOnSplineAsset> clips;
    FIELDS(bound, rotateToSpline, clips)

    void Play(float from, float to) override;
};

}  // namespace keepfront
