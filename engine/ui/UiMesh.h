#pragma once

#include "engine/core/Math.h"

#include <array>
#include <cstdint>
#include <vector>

namespace keepfront {

// A corner of the interface: a place, a colour, and four sets of four floats for the shader. The first holds
// the place in the picture; what the others mean is the matter of whoever fills them.
struct UiVertex {
    Vector2 position{};
    Color color;
    std::array<Vector4, 4> uv{};
};

struct UiMesh {
    std::vector<UiVertex> vertices;
    std::vector<uint16_t> indices;

    void Clear() {
        vertices.clear();
        indices.clear();
    }
    // From `place` in the element's space, and `picture` in the texture; y grows upward in both.
    void AddQuad(const Rect& place, const Rect& picture, const Color& color);
    void AddTriangle(uint16_t a, uint16_t b, uint16_t c);
};

}  // namespace keepfront
