#pragma once

#include "engine/core/Math.h"

#include <optional>
#include <vector>

namespace keepfront {

// One flat side of a solid, counter-clockwise as seen from outside.
struct Face {
    std::vector<uint32_t> corners;
    uint32_t band = 0, side = 0;  // between which rings it lies (the lid comes last), and which way it looks
    Color color{};                // linear
};

// A surface of flat faces, open or closed, before it becomes triangles.
struct Solid {
    std::vector<Vector3> points;
    std::vector<Face> faces;

    Vector3 Normal(const Face& face) const;
};

// Points round an axis, counter-clockwise as seen from the end toward which the rings are stacked.
using Ring = std::vector<Vector3>;

// Joins rings of equally many points, from the first to the last. Points that coincide become one.
Solid Loft(const std::vector<Ring>& rings, bool closeFirst, bool closeLast);

// Cuts off every edge that bends by more than `sharpest` degrees, or less of it where faces are too small.
// The cut takes the given color, or a lighter one than its neighbor's.
void Bevel(Solid& solid, float width, float sharpest, const std::optional<Color>& color);

}  // namespace keepfront
