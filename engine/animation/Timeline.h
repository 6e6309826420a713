#pragma once

#include "engine/scene/Component.h"

#include <vector>

namespace keepfront {

// A clip on a timeline's track, with its share in this moment: 0 while it doesn't play.
template <class Clip>
struct PlayingClip {
    Clip clip;
    float weight = 0;
};

struct Timeline {
    float speed = 1;
};

struct SplinePoint {
    Vector3 position{0}, tangent = Forward, up = Up;
};

// A curve in the world, from 0 to 1.
class Spline : public Component {
public:
    virtual SplinePoint At(float t) const = 0;
};

}  // namespace keepfront
