#pragma once

#include "engine/core/Enum.h"

#include <vector>

namespace keepfront {

class BuildingEntity;

// Why a building can't stand on a tile: there is no land, something stands there, the path runs there or is
// missing, it is higher or lower than the tiles beside it, or too high altogether.
ENUM(PlaceRefusal, None, Edge, Taken, Path, NoPath, Step, Height)

// What the tiles say that it would cover where it is now, in the order of its footprint.
std::vector<PlaceRefusal> FindRefusals(const BuildingEntity& building);

// All it does is to fire, and no foe comes within its reach.
bool WouldStandInVain(const BuildingEntity& building);

}  // namespace keepfront
