/*
 * Small helpers that place transforms, look through their direct children and describe them as
 * text.
 */
#include "framework/util/TransformExtensions.h"

#include "engine/scene/World.h"
#include "framework/util/SceneObjectExtensions.h"

namespace keepfront {

void SetPositionAndRotation(Transform& transform, const PositionAndRotation& place) {
    transform.SetPositionAndRotation(place.position, place.rotation);
}

void Reset(Transform& transform) {
    ResetLocalPosition(transform);
    ResetLocalRotation(transform);
    ResetScale(transform);
}

// This is the world's origin, wherever the parent is; the local variant below goes to the parent's
// origin instead.
void ResetPosition(Transform& transform) { transform.SetPosition(Vector3(0)); }
void ResetLocalPosition(Transform& transform) { transform.SetLocalPosition(Vector3(0)); }
void ResetRotation(Transform& transform) { transform.SetRotation(NoTurn); }
void ResetLocalRotation(Transform& transform) { transform.SetLocalRotation(NoTurn); }
void ResetScale(Transform& transform) { transform.SetLocalScale(Vector3(1)); }

Transform* FindChildByName(const Transform& transform, std::string_view name) {
    // With several children of that name the first in child order wins; without one the result is
    // null.
    std::vector<Transform*> all = FindChildrenByName(transform, name);
    return all.empty() ? nullptr : all.front();
}

std::vector<Transform*> FindChildrenByName(const Transform& transform, std::string_view name) {
    std::vector<Transform*> all;
    std::ranges::copy_if(transform.Children(), std::back_inserter(all),
                         [&](Transform* child) { return child->object.name == name; });
    return all;
}

Rect TransformRect(const Transform& transform, const Rect& rectangle) {
    // Only two opposite corners are led over, and the size is their difference. At position (10,
    // 0) and scale 2, {1, 1, 3, 2} has the corners (12, 2) and (18, 6) and becomes {12, 2, 6, 4}.
    Vector3 low = transform.TransformPoint({rectangle.x, rectangle.y, 0});
    Vector3 high =
        transform.TransformPoint({rectangle.x + rectangle.width, rectangle.y + rectangle.height, 0});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

std::string HierarchyToString(const Transform& transform) {
    // The dot at the end makes it a prefix to which a child's name can be added directly.
    return GetNameRecursively(transform.object) + ".";
}

// The loop ends only because DestroyNow takes the child out at once; a delayed destruction would
// leave the count as it is.
void DestroyChildren(Transform& transform) {
    while (transform.ChildCount() > 0) DestroyNow(&transform.Child(transform.ChildCount() - 1)->object);
}

}  // namespace keepfront
