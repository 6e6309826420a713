/*
 * Tells which tiles lie within a weapon's distance range and within the arc of its slot. The
 * constructor copies the weapon's tile and squares the range limits, so myTilePos must be up to
 * date before a reach is built. HasPath puts both tests together to look for a road tile in reach.
 */
#include "game/entities/weapons/WeaponReach.h"

#include "game/board/ZoneManager.h"
#include "game/entities/weapons/WeaponSlot.h"

namespace keepfront {

static float Square(float value) { return value * value; }

// The sum of fractions may come out a hair short of a tile that it should reach.
static float WithAHair(float range) { return range + 0.0001f; }

WeaponReach::WeaponReach(const Weapon& weapon)
    : minSquare(Square(weapon.distanceRange.Min())),
      maxSquare(Square(WithAHair(weapon.GetDistanceRangeMax()))),
      weapon(weapon),
      from(weapon.myTilePos) {}

static int32_t DegreesOf(float x, float y) {
    // Adding 180 makes the result 0 to 359. The half turn is in both headings that IsInArc
    // compares, so it cancels out.
    return (RoundToInt(std::atan2(y, x) * RadiansToDegrees) + 180) % 360;
}

bool WeaponReach::IsInArc(const GlobalizedTilePos& tile) const {
    int32_t arc = weapon.parentWeaponSlot->AngleRange;
    if (arc > 359) return true;
    GlobalizedTilePos way = tile - from;
    Vector3 forward = weapon.parentWeaponSlot->GetTransform().Forward();
    int32_t between = std::abs(DegreesOf(forward.x, forward.z) -
                               DegreesOf(static_cast<float>(way.X), static_cast<float>(way.Y)));
    float half = static_cast<float>(arc) / 2;
    // Headings of 350 and 10 are 340 apart, which is 20 the short way round: inside an arc of 90,
    // whose half is 45.
    return static_cast<float>(std::min(between, 360 - between)) <= half;
}

bool WeaponReach::HasPath() const {
    ZoneManager& board = *ZoneManager::Instance();
    auto farthest = static_cast<int32_t>(std::sqrt(maxSquare));
    for (int32_t y = -farthest; y <= farthest; y++) {
        for (int32_t x = -farthest; x <= farthest; x++) {
            GlobalizedTilePos tile = from + GlobalizedTilePos(x, y);
            if (IsInRange(tile) && IsInArc(tile) && board.IsInsideMatrix(tile) && board.IsPathHere(tile))
                return true;
        }
    }
    return false;
}

}  // namespace keepfront
