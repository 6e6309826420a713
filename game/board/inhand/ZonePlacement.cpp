/*
 * Finds the empty cells where a zone can go and the shapes that could go there. A walk from cell
 * {0, 0} spreads through the placed zones and gathers the empty cells at their edges, either those
 * that a road enters or those that none does. For the shapes, each cell with a road becomes a
 * Joint, from which first the shapes that lead on and then those that close are derived. The
 * result is cached until RoundBegin clears it.
 */
#include "game/board/inhand/ZonePlacement.h"

#include "game/board/Zone.h"
#include "game/board/paths/PathsManager.h"
#include "game/data/signals/RunningGame.h"

namespace keepfront {

static constexpr int32_t ROUND_THRESHOLD_FOR_FLAT_PIECES = 3;
// X, T, L and StraigthLine are all that the two Add methods can give, so the search can stop once
// it has four.
static constexpr size_t MAX_PATH_SHAPE_COUNT = 4;

// From the middle of a zone to the tiles that it faces.
static const GlobalizedTilePos North(0, -3), South(0, 3), East(3, 0), West(-3, 0);

void ZonePlacement::EnableAllAvailableZoneBasement(bool lookForPath, Zone* zoneToPlace) {
    FindPlaceableZones(lookForPath, zoneToPlace);
    EnableAvailableTileBasement(0);
}

OrderedSet<ZoneBasement*> ZonePlacement::FindPlaceableZones(bool lookForPath, Zone* zoneToPlace) {
    // Each search starts by resetting the basements, so whatever was enabled before has to be
    // enabled again afterwards.
    DisableAllTileBasement();
    DisableAllZoneBasement();
    Walk walk{lookForPath, zoneToPlace, {}, {}};
    EnableAvailableZoneBasement({0, 0}, true, walk);
    return std::move(walk.placeableZones);
}

void ZonePlacement::EnableAvailableZoneBasement(const NormalizedZonePos& pos, bool parentZoneThroughAPath,
                                                Walk& walk) {
    ZoneBasement& cell = GetZoneBasementByNormalizedPos(pos);
    if (const Zone* zone = cell.zone) {
        // The zone is noted before its neighbours are visited; otherwise two adjoining zones would
        // send the walk back and forth without end.
        if (!walk.scanned.insert(zone).second) return;
        EnableAvailableZoneBasement(pos.Next(PathDirection::north), zone->IsPathToNorth(), walk);
        EnableAvailableZoneBasement(pos.Next(PathDirection::east), zone->IsPathToEast(), walk);
        EnableAvailableZoneBasement(pos.Next(PathDirection::west), zone->IsPathToWest(), walk);
        EnableAvailableZoneBasement(pos.Next(PathDirection::south), zone->IsPathToSouth(), walk);
        return;
    }
    if (parentZoneThroughAPath != walk.lookForPath) return;
    // The zone that led here has no road to this cell, but another neighbour may have one.
    if (!walk.lookForPath && IsPathFromAnySide(pos)) return;
    if (walk.zoneToPlace) TryZone(cell, *walk.zoneToPlace);
    walk.placeableZones.Add(&cell);
}

bool ZonePlacement::IsPathFromAnySide(const NormalizedZonePos& pos) {
    auto neighbour = [&](PathDirection to) { return GetZoneByNormalizedPos(pos.Next(to)); };
    const Zone* north = neighbour(PathDirection::north);
    if (north && north->IsPathToSouth()) return true;
    const Zone* east = neighbour(PathDirection::east);
    if (east && east->IsPathToWest()) return true;
    const Zone* west = neighbour(PathDirection::west);
    if (west && west->IsPathToEast()) return true;
    const Zone* south = neighbour(PathDirection::south);
    return south && south->IsPathToNorth();
}

// Puts the zone on the cell for the test and tries up to four directions until one is valid. The
// dealt rotation is set again before the zone is taken off, so only the collider keeps the result.
void ZonePlacement::TryZone(ZoneBasement& cell, Zone& zone) {
    cell.RegisterZone(zone);
    bool isDangerous, isValid = false;
    const float dealt = zone.Angle();
    for (int32_t turn = 0; turn < 4 && !isValid; turn++) {
        isValid = zone.IsPlacementValid(isDangerous);
        if (!isValid) zone.RotateToRight();
    }
    zone.SetRotation(dealt);
    cell.UnregisterZone(false);
    cell.EnableCollider(isValid);
}

const OrderedSet<ZoneShape>& ZonePlacement::GetAllPlaceableShape() {
    // An empty cache counts as not yet computed, so while no shape fits, each call searches again.
    if (placeableZoneShapesCache.empty()) {
        placeableZoneShapesCache = GetPlaceableShapeWithPath();
        bool areFlatPiecesDue = RunningGame::Get().roundIndex() > ROUND_THRESHOLD_FOR_FLAT_PIECES;
        if (areFlatPiecesDue && !FindPlaceableZones(false, nullptr).empty()) {
            placeableZoneShapesCache.Add(ZoneShape::NoPath);
        }
    }
    return placeableZoneShapesCache;
}

OrderedSet<ZoneShape> ZonePlacement::GetPlaceableShapeWithPath() {
    OrderedSet<ZoneShape> shapes;
    std::vector<Joint> joints;
    size_t exits = PathsManager::Instance()->GetExits(true).size();
    for (const ZoneBasement* cell : FindPlaceableZones(true, nullptr)) {
        if (shapes.size() == MAX_PATH_SHAPE_COUNT) break;
        Joint joint = JointAt(cell->zonePos);
        AddOpenShapes(joint, shapes);
        size_t roads = joint.roads.size();
        // A single road with one or two blocked sides may still get a straight piece or a bend.
        // Several roads are kept only if they aren't all the exits: joining two of three leaves
        // one open, joining two of two would leave none.
        if (roads == 1 ? joint.blocked == 1 || joint.blocked == 2 : roads != exits) joints.push_back(joint);
    }
    for (const Joint& joint : joints) {
        if (shapes.size() == MAX_PATH_SHAPE_COUNT) break;
        AddClosingShapes(joint, shapes);
    }
    return shapes;
}

ZonePlacement::Joint ZonePlacement::JointAt(const NormalizedZonePos& pos) {
    Joint joint{.center = NormalizedTilePos{0, 0, pos}.ConvertToGlobalizedTilePos()};
    for (const GlobalizedTilePos& side : {South, North, East, West}) {
        GlobalizedTilePos facing = joint.center + side;
        // A side without a zone counts neither as road nor as blocked, so the open sides are four
        // less both numbers.
        if (!IsZoneHere(facing)) continue;
        if (IsPathHere(facing)) {
            joint.roads.push_back(facing);
        } else {
            joint.blocked++;
        }
    }
    return joint;
}

// Those that join the roads here and lead on to a side where nothing lies yet.
void ZonePlacement::AddOpenShapes(const Joint& joint, OrderedSet<ZoneShape>& shapes) {
    size_t roads = joint.roads.size();
    // Every arm needs a road or an open side, and one arm must lead on. With two roads and one
    // blocked side, X has an arm too many, while T turns its closed side to the block.
    if (roads <= 3 && joint.blocked == 0) shapes.Add(ZoneShape::X);
    if (roads <= 2 && joint.blocked <= 1) shapes.Add(ZoneShape::T);
    if (roads == 1 && joint.blocked == 0) {
        shapes.Add(ZoneShape::L);
        shapes.Add(ZoneShape::StraigthLine);
    }
}

// Those that a single road allows past its neighbours, or the one that joins all roads here and leads no
// further.
void ZonePlacement::AddClosingShapes(const Joint& joint, OrderedSet<ZoneShape>& shapes) {
    const std::vector<GlobalizedTilePos>& roads = joint.roads;
    if (roads.size() == 1) {
        auto connects = [&](const GlobalizedTilePos& a, const GlobalizedTilePos& b) {
            return IsTilesPathConnectable(joint.center + a, joint.center + b);
        };
        if (connects(East, West) || connects(South, North)) shapes.Add(ZoneShape::StraigthLine);
        if (connects(East, South) || connects(East, North) || connects(West, South) ||
            connects(West, North)) {
            shapes.Add(ZoneShape::L);
        }
        return;
    }
    std::vector<int32_t> keys;
    for (const GlobalizedTilePos& road : roads) keys.push_back(road.Key());
    bool isDangerous;
    if (PathsManager::Instance()->IsThisCloseLoopFromTheHQ(keys, isDangerous)) return;
    // Facing tiles on opposite sides share a coordinate, such as (0, -3) and (0, 3) from the
    // center; those round a corner, such as (0, -3) and (3, 0), share none.
    bool isStraight = roads[0].X == roads[1].X || roads[0].Y == roads[1].Y;
    shapes.Add(roads.size() == 4   ? ZoneShape::X
               : roads.size() == 3 ? ZoneShape::T
               : isStraight        ? ZoneShape::StraigthLine
                                   : ZoneShape::L);
}

bool ZonePlacement::IsTilesPathConnectable(const GlobalizedTilePos& a, const GlobalizedTilePos& b) {
    bool isPathA = IsPathHere(a), isPathB = IsPathHere(b);
    // At least one of the two must be a road, and the other a road or still without a zone. Two
    // empty places don't connect.
    return (isPathA || isPathB) && (isPathA || !IsZoneHere(a)) && (isPathB || !IsZoneHere(b));
}

}  // namespace keepfront
