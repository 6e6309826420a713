#pragma once

#include "engine/core/Math.h"

namespace keepfront {

class BuildingEntity;
class TileBasement;

// What the player can see and reach of the board, as the view stands.
struct PlacesInSight {
    // Whether he sees the building on its root tile: no other one or hill stands before it, and no key lies
    // over it.
    static bool Has(const BuildingEntity& building);
    // Where the pointer is on a tile, from its middle. Elsewhere it means the middle.
    static Vector2 PointerOn(const TileBasement& tile);
};

}  // namespace keepfront
