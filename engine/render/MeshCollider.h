#pragma once

#include "engine/physics/Collider.h"

namespace keepfront {

// A box that rays meet only where one sees something in it: the meshes on an object and below it. What throws
// no shadow, such as a beam of light, doesn't count.
class MeshCollider : public BoxCollider {
public:
    Ref<SceneObject> meshes;  // without it the whole box counts
    FIELDS_OF(BoxCollider, meshes)

    std::optional<float> Hit(const Ray& ray) const override;
};

}  // namespace keepfront
