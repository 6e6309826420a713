#pragma once

#include "engine/models/RecipeEntry.h"
#include "engine/models/Solid.h"

#include <string_view>

namespace keepfront {

using Shape = Solid (*)(const RecipeEntry& entry);

// The solids that recipes are made of, by name. Null for an unknown one.
Shape FindShape(std::string_view name);

}  // namespace keepfront
