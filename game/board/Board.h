#pragma once

#include "engine/scene/SceneObject.h"
#include "game/board/BoardEvents.h"
#include "game/board/ZoneMatrix.h"
#include "game/board/places/NormalizedTilePos.h"

namespace keepfront {

// What lies where. Whoever asks for a cell beyond the board's edge makes the board grow; only IsInsideMatrix
// never does.
class Board : public BoardEvents {
public:
    Ref<SceneObject> anchor;  // the zones' parent; without one they stand at the root of the scene

    ZoneBasement& GetZoneBasementByNormalizedPos(const NormalizedZonePos& pos) {
        return zoneMatrix.GetZoneBasementByNormalizedPos(pos);
    }
    ZoneBasement& GetZoneBasementByGlobalizedTilePos(const GlobalizedTilePos& tile);

    // Nothing where no zone was placed. Zones in the player's hand don't count.
    Zone* GetZoneByNormalizedPos(const NormalizedZonePos& pos);
    Zone* GetZoneByGlobalizedTilePos(const GlobalizedTilePos& tile);
    TileBasement* GetTileBasementByGlobalizedTilePos(const GlobalizedTilePos& tile);
    bool IsZoneHere(const GlobalizedTilePos& tile) { return GetZoneByGlobalizedTilePos(tile); }
    bool IsInsideMatrix(const GlobalizedTilePos& tile) const;

    // Of a placed zone, or of the one that the player holds there.
    bool IsPathHere(const GlobalizedTilePos& tile);
    bool IsNestHere(const GlobalizedTilePos& tile);
    bool IsPathAroundHere(const GlobalizedTilePos& tile);
    // In steps, with the platforms on the tile; -1 where there is no land.
    int32_t GetTileHeight(const NormalizedTilePos& tile);
    int32_t GetTileHeight(const GlobalizedTilePos& tile) {
        return GetTileHeight(tile.ConvertToNormalizedTilePos());
    }

    // Row by row from north to south.
    std::vector<Zone*> GetAllZones() const;
    // Forgets which pieces of road were removed.
    void ResetZonesPathsCached();

    // Keeps three empty cells round all zones.
    void ApplyMargin() { zoneMatrix.ApplyMargin(); }

    // Frees the tiles on which it stands.
    void RemoveBuilding(const GameEntity& building, int32_t reach);

    // Which tiles and cells the player's pointer finds. Enabling some disables no others.
    void DisableAllTileBasement();
    void DisableAllZoneBasement();
    void EnableAvailableTileBasement(int32_t minimumHeight);
    void EnableAllAvailableTileBasement(int32_t minimumHeight);
    void EnableOccupiedTileBasement();
    void EnableAvailableRoadTileBasement();  // those at height 0
    void GetEnableZoneBasement(const std::function<void(ZoneBasement&)>& visit) const;

protected:
    ZoneMatrix zoneMatrix;

private:
    Zone* GetShownZone(const NormalizedZonePos& pos);
    void EnableTiles(const std::function<bool(const TileBasement&)>& test);
};

}  // namespace keepfront
