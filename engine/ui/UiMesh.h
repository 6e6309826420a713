#pragma once

#include "engine/render/Texture.h"

#include <array>
#include <cstdint>
#include <vector>

namespace keepfront {

// What the interface's shader makes of a face.
enum class UiInk {
    Plain,    // its colour
    Picture,  // a place in the texture that all small pictures share
    Letter,   // a place in the texture of all letters and icons, which holds distances
    Plate,    // see Plate, Medal and DepthLines
    Texture,  // the mesh's own texture
    Line,     // a strip with soft sides, its own texture along it
    Medal,
    DepthLines,
};

// A corner of the interface: a place, a colour, and four sets of four floats for the shader. The first holds
// the place in the picture; what the others mean is the matter of whoever fills them.
struct UiVertex {
    Vector2 position{};
    Color color;
    std::array<Vector4, 4> uv{};
    float ink = 0;
    // What cuts it off; the canvas sees to that. An octagon: how far its corners are cut, its middle, and
    // half its size, or nothing.
    float maskCut = 0;
    Vector4 mask{0};
};

struct UiMesh {
    std::vector<UiVertex> vertices;
    std::vector<uint16_t> indices;
    Ref<const Texture> texture;  // one that isn't shared

    void Clear() {
        vertices.clear();
        indices.clear();
        texture = nullptr;
    }
    // From `place` in the element's space, and `picture` in the texture; y grows upward in both.
    void AddQuad(const Rect& place, const Rect& picture, const Color& color, UiInk ink = UiInk::Plain);
    void AddTriangle(uint16_t a, uint16_t b, uint16_t c);
};

}  // namespace keepfront
