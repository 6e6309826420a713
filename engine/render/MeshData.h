#pragma once

// A mesh as the processor knows it: flat faces, one colour a face, occlusion baked into the corners.

#include "engine/core/Math.h"

#include <cstdint>
#include <vector>

namespace keepfront {

// A face's colour as designers write it (sRGB), and how strongly it shines by itself.
struct Paint {
    uint8_t r = 255, g = 255, b = 255;
    uint8_t glow = 0;  // in thirty-seconds: 32 shines with its own colour, 192 is the great lamp

    bool operator==(const Paint&) const = default;
};

struct Vertex {
    Vector3 position{};
    Vector3 normal{0, 1, 0};
    Paint paint;
    uint8_t open = 255;  // 255 under the open sky, less in creases
    uint8_t spare[3] = {};
};
static_assert(sizeof(Vertex) == 32);

// Triangles run counter-clockwise as seen from outside.
struct MeshData {
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    Bounds bounds;

    size_t Triangles() const { return indices.size() / 3; }
};

}  // namespace keepfront
