#pragma once

#include "engine/render/Material.h"
#include "engine/ui/UiMesh.h"

namespace keepfront {

// What a camera sees of the interface: one buffer, drawn over its picture in few calls.
struct UiSheet {
    struct Batch {
        size_t first = 0, count = 0;  // of the indices
        const Material* material = nullptr;
        Ref<const Texture> texture;
    };

    std::vector<UiVertex> vertices;  // upright in the world, as the camera looks at it
    std::vector<uint32_t> indices;
    std::vector<Batch> batches;
    // What the card doesn't know yet.
    mutable bool isNew = true;
    mutable size_t changedFrom = 0, changedTo = 0;  // of the vertices
    mutable std::unique_ptr<OnCard> card;
};

}  // namespace keepfront
