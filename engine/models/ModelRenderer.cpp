/*
 * Looks up a model by name and palette, keeps a rest matrix and a mesh pointer for each part under
 * the part's own index, and on drawing chains the matrices from parent to child into one draw item
 * per mesh.
 */
#include "engine/models/ModelRenderer.h"

#include "engine/models/ModelObject.h"

namespace keepfront {

COMPONENT(ModelRenderer)

void ModelRenderer::OnWake() {
    SetSharedMaterial(material);
    if (!model.empty()) SetModel(model);
}

void ModelRenderer::SetModel(std::string_view name) {
    model = name;
    shown = FindModel(name, palette);
    rest.clear();
    meshes.clear();
    for (const ModelPart& part : shown->parts) {
        rest.push_back(part.Place());
        meshes.push_back(part.mesh.indices.empty() ? nullptr : MeshOf(part));
    }
}

Matrix ModelRenderer::PlaceOf(size_t part) const { return rest[part]; }

void ModelRenderer::Draw(DrawList& list, const Color& color) const {
    if (!shown) return;
    inWorld.resize(meshes.size());
    for (size_t i = 0; i < meshes.size(); i++) {
        int parent = shown->parts[i].parent;
        // A parent's matrix is read here while the list is still being filled, so parents must
        // come before their children. A part without a mesh still gets its place, as others may
        // hang on it.
        inWorld[i] = (parent < 0 ? GetTransform().ToWorld() : inWorld[parent]) * PlaceOf(i);
        if (!meshes[i]) continue;
        list.items.push_back({.mesh = meshes[i],
                              .material = &GetMaterial(),
                              .place = inWorld[i],
                              .tint = color,
                              .layers = LayerBit(),
                              .renderingLayers = renderingLayers,
                              .shadow = shadow});
    }
}

}  // namespace keepfront
