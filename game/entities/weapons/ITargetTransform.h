#pragma once

#include "engine/scene/SceneObject.h"

namespace keepfront {

// What a bullet can be aimed at. Both answers are nothing once it is gone.
struct ITargetTransform {
    virtual ~ITargetTransform() = default;
    virtual Transform* GetTargetRootTransform() = 0;
    virtual Transform* GetTargetCenterOfMassTransform() = 0;
};

// A place that is no entity: a free tile, a point of a path.
class TargetTransform final : public ITargetTransform {
public:
    explicit TargetTransform(Transform& transform) : object(&transform.object) {}
    Transform* GetTargetRootTransform() override { return object ? &object->transform : nullptr; }
    Transform* GetTargetCenterOfMassTransform() override { return GetTargetRootTransform(); }

private:
    Ref<SceneObject> object;
};

}  // namespace keepfront
