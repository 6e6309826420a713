/*
 * Works on an object together with its relatives: layers and bounds go down through the children,
 * names go up through the parents.
 */
#include "framework/util/SceneObjectExtensions.h"

#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"

namespace keepfront {

void SetLayerRecursively(SceneObject& object, int layer) {
    object.Walk([&](SceneObject& one) { one.layer = layer; });
}

void SetLayerRecursively(SceneObject& object, int layer, int ignoreLayer) {
    if (ignoreLayer < 1) return;
    object.Walk([&](SceneObject& one) {
        // Only the object itself is left out; those below it still get the layer.
        if (one.layer != ignoreLayer) one.layer = layer;
    });
}

std::string GetNameRecursively(const SceneObject& object) {
    const Transform* parent = object.transform.Parent();
    return parent ? GetNameRecursively(parent->object) + "." + object.name : object.name;
}

Bounds FindBounds(const SceneObject& object) {
    // Starts as a point, so an object without meshes yields a box of no size at its position.
    Bounds bounds{object.transform.Position(), Vector3(0)};
    for (MeshRenderer* one : object.GetAllInChildren<MeshRenderer>()) {
        if (one->mesh) bounds.Enclose(Placed(one->mesh->GetBounds(), one->GetTransform().ToWorld()));
    }
    return bounds;
}

}  // namespace keepfront
