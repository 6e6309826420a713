#include "framework/util/SceneObjectExtensions.h"

namespace keepfront {

void SetLayerRecursively(SceneObject& object, int layer) {
    object.Walk([&](SceneObject& one) { one.layer = layer; });
}

void SetLayerRecursively(SceneObject& object, int layer, int ignoreLayer) {
    if (ignoreLayer < 1) return;
    object.Walk([&](SceneObject& one) {
        if (one.layer != ignoreLayer) one.layer = layer;
    });
}

std::string GetNameRecursively(const SceneObject& object) {
    const Transform* parent = object.transform.Parent();
    return parent ? GetNameRecursively(parent->object) + "." + object.name : object.name;
}

}  // namespace keepfront
