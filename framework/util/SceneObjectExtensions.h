#pragma once

#include "engine/scene/SceneObject.h"

namespace keepfront {

void SetLayerRecursively(SceneObject& object, int layer);
// Leaves out the objects on `ignoreLayer`. With one below 1 nothing changes at all.
void SetLayerRecursively(SceneObject& object, int layer, int ignoreLayer);

// "Root.Parent.Object"
std::string GetNameRecursively(const SceneObject& object);

// The box round the object's place and all meshes that it and those below it show.
Bounds FindBounds(const SceneObject& object);

template <class T>
T* GetComponentOrAdd(SceneObject& object) {
    T* found = object.Get<T>();
    return found ? found : object.Add<T>();
}

}  // namespace keepfront
