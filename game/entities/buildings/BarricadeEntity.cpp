/*
 * Lets a barricade be placed only where the road around it matches its open and closed sides.
 * ValidatePlacement turns it by quarters until DoesRoadFit agrees, then leaves the other checks to
 * the tower.
 */
#include "game/entities/buildings/BarricadeEntity.h"

#include "game/board/TileBasement.h"
#include "game/board/ZoneManager.h"
#include "game/entities/weapons/WeaponSlot.h"

namespace keepfront {

COMPONENT(BarricadeEntity)

// Also beyond the board's edge.
static bool IsPathHere(const GlobalizedTilePos& tile) {
    ZoneManager& board = *ZoneManager::Instance();
    return board.IsPathHere(tile) || !board.GetTileBasementByGlobalizedTilePos(tile);
}

bool BarricadeEntity::DoesRoadFit() const {
    GlobalizedTilePos root = rootTileBasement->globalizedTilePos;
    if (!ZoneManager::Instance()->IsPathHere(root)) return false;
    // Steps of a full width or height lead from the root past the footprint.
    const GlobalizedTilePos sides[] = {
        {0, -data->sizeHeight}, {data->sizeWidth, 0}, {0, data->sizeHeight}, {-data->sizeWidth, 0}};
    const bool wanted[] = {pathRestrictions.north, pathRestrictions.east, pathRestrictions.south,
                           pathRestrictions.west};
    int quarters = static_cast<int>(rotationAngle) / 90;
    for (int i = 0; i < 4; i++) {
        // Turning shifts the sides: at 90 degrees, quarters is 1 and the wish for north is checked
        // in the east. A road where none is wanted fails too.
        if (IsPathHere(root + sides[(quarters + i) % 4]) != wanted[i]) return false;
    }
    return true;
}

bool BarricadeEntity::ValidatePlacement() {
    // DoesRoadFit uses the root tile unchecked, so this has to come first.
    if (!rootTileBasement) return false;
    for (int turns = 0; turns < 4; turns++) {
        if (DoesRoadFit()) return TowerEntity::ValidatePlacement();
        // Calls the tower's version directly, with no update of the visuals while it is still
        // trying.
        TowerEntity::RotateToRight(false);
        if (!autoRotate) break;
    }
    return false;
}

// The player cannot turn it.
void BarricadeEntity::RotateToRight(bool updateVisualState) {
    if (!updateVisualState) TowerEntity::RotateToRight(false);
}

GameEffectTypes BarricadeEntity::GetSupportedGameEffectTypes() const {
    using enum GameEffectType;
    return TowerEntity::GetSupportedGameEffectTypes() | GameEffectTypes{HpBonus, HpRepair, HpNonLethalDamage};
}

}  // namespace keepfront
