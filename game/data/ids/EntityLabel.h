#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// By these, effects find those they are meant for.
ENUM(EntityLabel, Troop, Infantry, Commander, Grenadier, vehicle, FoeTier0, FoeTier1, FoeTier2, FoeTier3,
     Foes, FoeTier4, FoeTier5, FoeTier6)

}  // namespace keepfront
