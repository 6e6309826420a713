#pragma once

#include "engine/core/Enum.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

#include <vector>

namespace keepfront {

// What throws a shadow. The shadows of things that stand still are drawn once and kept.
ENUM(Shadow, None, Still, Moving)

// One mesh at one place.
struct DrawItem {
    const Mesh* mesh;
    const Material* material;
    Matrix place{1};
    Color tint;
    uint32_t layers = 1;           // one bit: the layer of its object
    uint32_t renderingLayers = 1;  // marks, by which outlines and decals choose
    Shadow shadow = Shadow::None;
};

// A picture thrown on what stands inside a box: along the box's z, as wide as its x and y.
struct DrawDecal {
    const Material* material;
    Matrix place{1};  // of the box, which reaches from -0.5 to 0.5
    uint32_t layers = 1;
    uint32_t renderingLayers = 1;  // falls on what shares one of these
};

using SomeItems = std::vector<const DrawItem*>;

// All that can be seen in this frame, by any camera.
struct DrawList {
    std::vector<DrawItem> items;
    std::vector<DrawDecal> decals;

    void Clear() {
        items.clear();
        decals.clear();
    }
};

}  // namespace keepfront
