/*
 * Adds its box to the frame's decals: the object's matrix scaled by `size`, so that the unit box
 * becomes `size` large in the object's own space.
 */
#include "engine/render/Decal.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

COMPONENT(Decal)

void Decal::OnWake() {
    if (material) SetSharedMaterial(material);
}

void Decal::AddTo(DrawList& list) const {
    list.decals.push_back({.material = &GetMaterial(),
                           .place = glm::scale(GetTransform().ToWorld(), size),
                           .layers = LayerBit(),
                           .renderingLayers = renderingLayers});
}

}  // namespace keepfront
