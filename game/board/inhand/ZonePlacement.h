#pragma once

#include "engine/core/Ordered.h"
#include "game/board/Board.h"
#include "game/data/zones/ZoneShape.h"

#include <unordered_set>

namespace keepfront {

// Where a zone can lie, and which shapes of zones can lie anywhere at all.
class ZonePlacement : public Board {
public:
    // Lets the player choose among the cells to which a road leads, or among those to which none does. Those
    // are marked in which `zoneToPlace` fits when it is turned the right way; it comes back as it was dealt.
    void EnableAllAvailableZoneBasement(bool lookForPath, Zone* zoneToPlace);

    // The same for the whole round.
    const OrderedSet<ZoneShape>& GetAllPlaceableShape();
    void RoundBegin() { placeableZoneShapesCache.clear(); }

protected:
    OrderedSet<ZoneShape> placeableZoneShapesCache;

private:
    // The first visit to each cell counts; zones are walked once.
    struct Walk {
        bool lookForPath;
        Zone* zoneToPlace;
        std::unordered_set<const Zone*> scanned;
        OrderedSet<ZoneBasement*> placeableZones;
    };
    OrderedSet<ZoneBasement*> FindPlaceableZones(bool lookForPath, Zone* zoneToPlace);
    void EnableAvailableZoneBasement(const NormalizedZonePos& pos, bool parentZoneThroughAPath, Walk& walk);
    void TryZone(ZoneBasement& cell, Zone& zone);
    bool IsPathFromAnySide(const NormalizedZonePos& pos);

    // What an empty cell borders on: the tiles from which roads lead into it, and how many sides have none.
    struct Joint {
        GlobalizedTilePos center;
        std::vector<GlobalizedTilePos> roads;
        size_t blocked = 0;
    };
    OrderedSet<ZoneShape> GetPlaceableShapeWithPath();
    Joint JointAt(const NormalizedZonePos& pos);
    static void AddOpenShapes(const Joint& joint, OrderedSet<ZoneShape>& shapes);
    void AddClosingShapes(const Joint& joint, OrderedSet<ZoneShape>& shapes);
    bool IsTilesPathConnectable(const GlobalizedTilePos& a, const GlobalizedTilePos& b);
};

}  // namespace keepfront
