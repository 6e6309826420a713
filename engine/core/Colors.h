#pragma once

#include "engine/core/Math.h"

#include <optional>
#include <string>

namespace keepfront {

// The colours of the interface by their names in content/ui/colors.json: "lamp". A name with a share behind
// it, "lamp 45%", is as opaque as that. Everywhere in content a name may stand for its colour.
std::optional<Color> NamedColor(const std::string& name);

}  // namespace keepfront
