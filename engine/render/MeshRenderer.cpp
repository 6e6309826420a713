/*
 * Puts a mesh into the draw list with its material, place and tint. The item only points to mesh
 * and material, so both must outlive the list's use.
 */
#include "engine/render/MeshRenderer.h"

namespace keepfront {

COMPONENT(MeshRenderer)

void MeshRenderer::SetOwnMesh(MeshData data) {
    // Frees the previous own mesh, so pointers to it taken elsewhere end here.
    ownMesh = std::make_unique<Mesh>(std::move(data));
    mesh = ownMesh.get();
}

void MeshRenderer::AddTo(DrawList& list) const {
    if (!mesh || mesh->IsEmpty()) return;
    const Material& material = GetMaterial();
    list.items.push_back({.mesh = mesh,
                          .material = &material,
                          .place = GetTransform().ToWorld() * sway,
                          .tint = tint,
                          .layers = LayerBit(),
                          .renderingLayers = renderingLayers,
                          .shadow = material.IsSolid() ? shadow : Shadow::None});
}

}  // namespace keepfront
