/*
 * Converts between the board's tiles, their keys, the tiles within a zone and places in the world.
 * The height of a world position is asked of ZoneManager, so that conversion needs the board.
 */
#include "game/board/places/GlobalizedTilePos.h"

#include "game/board/ZoneManager.h"
#include "game/board/places/GroundPlan.h"
#include "game/board/places/NormalizedTilePos.h"
#include "game/board/places/ZoneMatrixTools.h"

namespace keepfront {

GlobalizedTilePos::GlobalizedTilePos(int32_t key) {
    key -= GLOBAL_OFFSET;
    // Rounding to the nearest row lets X be negative: Y_OFFSET * 2 - 3 gives row 2 and X -3. X
    // must stay below half of Y_OFFSET.
    Y = RoundToInt(static_cast<float>(key) / static_cast<float>(Y_OFFSET));
    X = key - Y_OFFSET * Y;
}

GlobalizedTilePos GlobalizedTilePos::ConvertFromWorldPos(const Vector3& worldPosition) {
    return {RoundToInt(worldPosition.x), RoundToInt(worldPosition.z)};
}

WorldTilePos GlobalizedTilePos::ConvertToWorldPosition() const {
    return ConvertToNormalizedTilePos().ConvertToWorldPosition();
}

NormalizedTilePos GlobalizedTilePos::ConvertToNormalizedTilePos(int32_t globalTileX, int32_t globalTileY) {
    // Zones are 5 tiles wide about their middle, so 7 / 5.0 rounds to zone 1 with tile 2, and 8 /
    // 5.0 to zone 2 with tile -2.
    auto zone = [](int32_t tile) { return static_cast<int32_t>(std::lround(tile / 5.0)); };
    NormalizedZonePos zonePos(zone(globalTileX), zone(globalTileY));
    return {globalTileX - 5 * zonePos.X, globalTileY - 5 * zonePos.Y, zonePos};
}

NormalizedTilePos GlobalizedTilePos::ConvertToNormalizedTilePos() const {
    return ConvertToNormalizedTilePos(X, Y);
}

std::string GlobalizedTilePos::ToString() const { return fmt::format("({},{})", X, Y); }

int32_t NormalizedTilePos::TileHeight() const { return ZoneManager::Instance()->GetTileHeight(*this); }

WorldTilePos NormalizedTilePos::ConvertToWorldPosition() const {
    return {ZoneMatrixTools::ConvertTileCoordToWorldCoord(0, ZonePos->X, ZonePos->Y, X, Y, TileHeight() + 1)};
}

}  // namespace keepfront
