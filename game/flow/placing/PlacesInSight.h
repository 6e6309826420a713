#pragma once

namespace keepfront {

class BuildingEntity;

// What the player can see and reach of the board, as the view stands.
struct PlacesInSight {
    // Whether he sees the building on its root tile: no other one or hill stands before it, and no key lies
    // over it.
    static bool Has(const BuildingEntity& building);
};

}  // namespace keepfront
