#pragma once

#include "engine/scene/World.h"
#include "framework/util/SceneObjectExtensions.h"

namespace keepfront {

class ComponentUtils {
public:
    // Destroys what the reference holds, and clears it.
    static void DestroySceneObject(Ref<SceneObject>& object) { Destroy(std::exchange(object, nullptr)); }

    // "Root.Parent.Object", or an empty text for nothing.
    static std::string GetSceneObjectFullname(const SceneObject* object) {
        return object ? GetNameRecursively(*object) : "";
    }
};

}  // namespace keepfront
