#pragma once

#include "engine/ui/RectTransform.h"

#include <optional>

namespace keepfront {

// An element as large as its parent, to hold others. With an order, it is a canvas of its own.
SceneObject& MakeSheet(std::string name, Transform& parent, std::optional<int> sortingOrder = {});

}  // namespace keepfront
