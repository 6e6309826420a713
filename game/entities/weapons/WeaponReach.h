#pragma once

#include "game/board/places/GlobalizedTilePos.h"

namespace keepfront {

class Weapon;

// The tiles that a weapon can fire at from where it stands now.
class WeaponReach {
public:
    explicit WeaponReach(const Weapon& weapon);
    bool IsInRange(const GlobalizedTilePos& tile) const {
        return from.IsInsideDistanceRange(tile, minSquare, maxSquare);
    }
    bool IsInArc(const GlobalizedTilePos& tile) const;
    bool HasPath() const;

    const float minSquare, maxSquare;

private:
    const Weapon& weapon;
    const GlobalizedTilePos from;
};

}  // namespace keepfront
