#pragma once

#include "engine/render/Drawable.h"

namespace keepfront {

// A line through points, as round and solid as the rest of the world.
class LineRenderer : public Drawable {
public:
    std::vector<Vector3> points;  // in the world, or from the object's own place
    bool inWorld = true;
    float startWidth = 0.05f, endWidth = 0.05f;
    Color startColor{1, 1, 1, 0}, endColor{1, 1, 1, 0};  // the last value is how strongly it shines
    FIELDS(points, inWorld, startWidth, endWidth, startColor, endColor, renderingLayers)

    void AddTo(DrawList& list) const override;
};

}  // namespace keepfront
