#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// How many roads leave the zone of the headquarters.
ENUM(ZonePathType, Random, One, Two, Three, Four, Max)

}  // namespace keepfront
