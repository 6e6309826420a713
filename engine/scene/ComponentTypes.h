#pragma once

#include "engine/scene/ComponentType.h"

#include <map>

namespace keepfront {

// All that templates may name.
const std::map<std::string_view, const ComponentType*>& ComponentTypes();

}  // namespace keepfront
