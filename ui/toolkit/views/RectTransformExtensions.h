#pragma once

#include "engine/ui/RectTransform.h"

#include <optional>

namespace keepfront {

// An element as large as its parent, to hold others. With an order, it is a canvas of its own.
SceneObject& MakeSheet(std::string name, Transform& parent, std::optional<int> sortingOrder = {});

// The element as another one sees it, in that one's own space.
Rect PlaceIn(const RectTransform& space, const RectTransform& element);

// How far an element has to move to lie in the room, in the room's own space. Of one that is too large the
// upper left corner is seen.
Vector2 WayInto(const RectTransform& room, const RectTransform& element);

}  // namespace keepfront
