#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// The rules by which a weapon chooses its target, applied one after another.
ENUM(TargetingPriority, FullHealth, LowestHealth, MostHealth, Slowest, Fastest, Armored, LowestArmor,
     ClosestToHQ, ExitPoints, MostFar, OnPath, FreeTileAsideOfPath, Air, MostShield, PreviousTarget, Self)

}  // namespace keepfront
