#pragma once

#include "engine/core/Math.h"

#include <vector>

namespace keepfront {

// A flat shape by its edges: closed ways of straight pieces, which run round it with the shape on their left
// and round its holes with the shape on their left as well.
struct FlatShape {
    std::vector<std::vector<Vector2>> ways;

    // Ways within ways are holes, islands in them, and so on: turns each as it must run.
    void TurnByNesting();
    // Only those that lie within no other: a few fonts have letters with an accent that runs the wrong way.
    void TurnOutermost();
};

// A picture of how far each pixel lies from the edge, from which the shape can be drawn sharp at any size.
// Red, green and blue know different edges, and meet where two edges do: their middle value keeps corners
// sharp. Alpha knows the nearest edge of all. 0.5 is on the edge, 1 lies `reach` pixels inside.
struct DistanceField {
    static constexpr float Reach = 4;

    int width = 0, height = 0;
    std::vector<uint8_t> pixels;  // four bytes each, the top row first

    // The shape is given in pixels, y upward.
    DistanceField(const FlatShape& shape, int width, int height);
};

}  // namespace keepfront
