#pragma once

#include "engine/scene/SceneObject.h"

namespace keepfront {

// A place in the world, also that of a transform.
struct PositionAndRotation {
    Vector3 position{0};
    Quaternion rotation = NoTurn;

    PositionAndRotation() = default;
    PositionAndRotation(const Vector3& position, const Quaternion& rotation)
        : position(position), rotation(rotation) {}
    PositionAndRotation(const Transform& from) : position(from.Position()), rotation(from.Rotation()) {}
};

void SetPositionAndRotation(Transform& transform, const PositionAndRotation& place);

void Reset(Transform& transform);  // to the parent's place
void ResetPosition(Transform& transform);
void ResetLocalPosition(Transform& transform);
void ResetRotation(Transform& transform);
void ResetLocalRotation(Transform& transform);
void ResetScale(Transform& transform);

// Among the direct children.
Transform* FindChildByName(const Transform& transform, std::string_view name);
std::vector<Transform*> FindChildrenByName(const Transform& transform, std::string_view name);

void DestroyChildren(Transform& transform);  // at once, the last first

// The rectangle's corners, led from the transform's own space to the world.
Rect TransformRect(const Transform& transform, const Rect& rectangle);

// "Root.Parent.Object."
std::string HierarchyToString(const Transform& transform);

}  // namespace keepfront
