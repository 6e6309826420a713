#pragma once

#include "engine/animation/Timeline.h"

#include <span>

namespace keepfront {

struct PositionOnSplineBehaviour {
    Ref<Spline> spline;
    float normalizedT = 0;
};

// Moves an object along the splines of a track's clips.
class PositionOnSplineMixerBehaviour {
public:
    bool RotateToSpline = false;

    void ProcessFrame(std::span<const PlayingClip<PositionOnSplineBehaviour>> inputs, Transform* bound) const;
};

}  // namespace keepfront
