#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

#include <vector>

namespace keepfront {

struct SplinePoint {
    Vector3 position{0}, tangent = Forward, up = Up;
};

// A smooth curve through its points, which stand in its object's space.
class Spline final : public Component {
public:
    std::vector<Vector3> points;
    FIELDS(points)

    SplinePoint At(float t) const;  // from 0 at the first point to 1 at the last
};

}  // namespace keepfront
