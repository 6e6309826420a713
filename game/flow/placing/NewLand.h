#pragma once

#include "engine/core/Routine.h"
#include "game/board/ZoneBasement.h"

#include <string>

namespace keepfront {

// What a new zone brings along.
struct NewLand {
    // Somebody left it here, beside a free place for a tower. `forcedId` names it, or the dice do.
    static Routine SpawnNeutralBuilding(ZoneBasement& cell, std::string forcedId);
    // Holes beside the cell that no road reaches get a flat zone.
    static void FillTheVoid(const NormalizedZonePos& around);
};

}  // namespace keepfront
