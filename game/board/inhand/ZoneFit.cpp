/*
 * Compares the four sides of a zone with the tiles that they face on the board. The constructor
 * reads roads and heights once and the other methods only count or collect from that copy, so a
 * zone that has been turned or moved needs a new ZoneFit. The zone must already have a basement,
 * since its position gives the center.
 */
#include "game/board/inhand/ZoneFit.h"

#include "game/board/Zone.h"
#include "game/board/ZoneManager.h"

namespace keepfront {

ZoneFit::ZoneFit(const Zone& zone) {
    Board& board = *ZoneManager::Instance();
    GlobalizedTilePos center = NormalizedTilePos{0, 0, zone.basement->zonePos}.ConvertToGlobalizedTilePos();
    auto side = sides.begin();
    for (GlobalizedTilePos out : {GlobalizedTilePos(0, -1), {0, 1}, {-1, 0}, {1, 0}}) {
        // A zone reaches two tiles from its center, so the third belongs to the neighbour: for {1,
        // 0} these are (2, 0) within the zone and center + (3, 0) on the board.
        GlobalizedTilePos own = out * GlobalizedTilePos(2, 2),
                          facing = center + out * GlobalizedTilePos(3, 3);
        *side++ = {zone.IsPathHere(own.X, own.Y), board.IsPathHere(facing), zone.GetTileHeight(own.X, own.Y),
                   board.GetTileHeight(facing), facing};
    }
}

int32_t ZoneFit::GetNbInvalidSide() const {
    return static_cast<int32_t>(std::ranges::count_if(
        sides, [](const Side& side) { return side.isPath ? side.facingHeight > 0 : side.isFacingPath; }));
}

int32_t ZoneFit::GetNbSideConnected() const {
    return static_cast<int32_t>(std::ranges::count_if(sides, [](const Side& side) {
        return (side.isPath && side.isFacingPath) || (side.height > 0 && side.facingHeight > 0);
    }));
}

std::vector<int32_t> ZoneFit::GetConnectedPathExitKeyFromThisZone() const {
    std::vector<int32_t> keys;
    for (const Side& side : sides) {
        if (side.isPath && side.isFacingPath) keys.push_back(side.facing.Key());
    }
    return keys;
}

}  // namespace keepfront
