/*
 * Stacks platforms into a chain and sets each one's height from that of the tile.
 */
#include "game/entities/buildings/PlatformEntity.h"

#include "game/board/ZoneManager.h"
#include "game/board/places/GroundPlan.h"
#include "game/entities/weapons/WeaponSlot.h"

namespace keepfront {

COMPONENT(PlatformEntity)

void PlatformEntity::AddOtherPlatform(IPlatform& platform) {
    childPlatform ? childPlatform->AddOtherPlatform(platform) : void(childPlatform = &platform);
}

void PlatformEntity::UpdateWorldPosition(const GlobalizedTilePos& tile) {
    if (childPlatform) childPlatform->UpdateWorldPosition(tile);
    Vector3 place = GetTransform().Position();
    // The offset includes the platforms above: on a tile of height 5, two of one step each stand
    // at 3 and 4.
    place.y = GroundPlan::Surface(ZoneManager::Instance()->GetTileHeight(tile) - HeightOffset());
    GetTransform().SetPositionAndRotation(place, NoTurn);
}

}  // namespace keepfront
