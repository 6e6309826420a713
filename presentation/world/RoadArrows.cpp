/*
 * On being enabled it looks at one tile in each of four directions from its cell and shows the
 * arrows where a road lies. Nothing is checked again until the next enabling.
 */
#include "presentation/world/RoadArrows.h"

#include "game/board/ZoneManager.h"
#include "game/board/pointer/ZoneBasementCollider.h"

namespace keepfront {

COMPONENT(RoadArrows)

void RoadArrows::OnEnable() {
    const NormalizedZonePos& cell = GetObject().GetInParents<ZoneBasementCollider>()->zoneBasement->zonePos;
    auto show = [&](SceneObject* arrows, int32_t x, int32_t y) {
        GlobalizedTilePos before = NormalizedTilePos{x, y, cell}.ConvertToGlobalizedTilePos();
        ZoneManager& board = *ZoneManager::Instance();
        // The bounds are tested first, so the other two questions are only asked about tiles
        // inside the matrix.
        arrows->SetActive(board.IsInsideMatrix(before) && board.IsZoneHere(before) &&
                          board.IsPathHere(before));
    };
    show(north, 0, -3);
    show(south, 0, 3);
    show(east, 3, 0);
    show(west, -3, 0);
}

}  // namespace keepfront
