#pragma once

#include "engine/core/Math.h"

#include <algorithm>
#include <array>
#include <vector>

namespace keepfront {

// How high the 5 x 5 tiles of a zone stand, in steps. Height 0 is road.
struct GroundPlan {
    static constexpr int Size = 5;
    static constexpr float Half = 2.5f;

    std::array<int, Size * Size> heights{};  // row by row, in the order of a zone's tiles

    // Tiles run from -2 to 2 on both axes; beyond the edge the land goes on as it is there.
    int At(int x, int z) const { return heights[Index(x) + Size * Index(z)]; }
    int At(Vector2 place) const {
        return At(static_cast<int>(std::lround(place.x)), static_cast<int>(std::lround(place.y)));
    }

    static float Surface(int height) { return static_cast<float>(height + 1) * 0.25f; }

private:
    static int Index(int tile) { return std::clamp(tile + Size / 2, 0, Size - 1); }
};

// Builds for the side toward +z what all four sides have: turns it by quarters, counter-clockwise from above.
struct QuarterTurns {
    int count;

    template <class Vector>
    Vector operator()(Vector v) const {
        for (int i = 0; i < count; i++) v = {-v.y, v.x};
        return v;
    }
};

// Corners of a flat shape, counter-clockwise from above.
using Outline = std::vector<Vector2>;

// What lies on the inner side of a line: all points with dot(normal, point) <= reach.
Outline Clip(const Outline& outline, Vector2 normal, float reach);

// Numbers from 0 to 1 that depend on nothing but a seed and a place.
struct PlaceNoise {
    uint32_t seed;
    float operator()(int x, int z, int kind = 0) const;
};

}  // namespace keepfront
