/*
 * Finds what lies on a tile in two steps: the global position is split into a cell and a place
 * within it, then the cell's zone or tile basement answers. Roads, nests and heights come from
 * whichever zone the cell shows, while buildings stand on tile basements. The rest switches
 * colliders, which decide what the pointer can hit. Enabling only adds to what is already on, so a
 * caller who wants an exact set clears first.
 */
#include "game/board/Board.h"

#include "game/board/Zone.h"
#include "game/board/pointer/TileBasementCollider.h"
#include "game/board/pointer/ZoneBasementCollider.h"
#include "game/entities/GameEntity.h"

namespace keepfront {

ZoneBasement& Board::GetZoneBasementByGlobalizedTilePos(const GlobalizedTilePos& tile) {
    return GetZoneBasementByNormalizedPos(*tile.ConvertToNormalizedTilePos().ZonePos);
}

Zone* Board::GetZoneByNormalizedPos(const NormalizedZonePos& pos) {
    return GetZoneBasementByNormalizedPos(pos).zone;
}
Zone* Board::GetZoneByGlobalizedTilePos(const GlobalizedTilePos& tile) {
    return GetZoneBasementByGlobalizedTilePos(tile).zone;
}

TileBasement* Board::GetTileBasementByGlobalizedTilePos(const GlobalizedTilePos& tile) {
    return GetZoneBasementByGlobalizedTilePos(tile).GetTileBasement(tile.ConvertToNormalizedTilePos());
}

bool Board::IsInsideMatrix(const GlobalizedTilePos& tile) const {
    return zoneMatrix.IsInside(*tile.ConvertToNormalizedTilePos().ZonePos);
}

Zone* Board::GetShownZone(const NormalizedZonePos& pos) {
    // A placed zone wins over a preview on the same cell. The result is null when the cell has
    // neither.
    const ZoneBasement& cell = GetZoneBasementByNormalizedPos(pos);
    return cell.zone ? cell.zone : cell.zonePreview;
}

bool Board::IsPathHere(const GlobalizedTilePos& tile) {
    NormalizedTilePos inZone = tile.ConvertToNormalizedTilePos();
    const Zone* zone = GetShownZone(*inZone.ZonePos);
    return zone && zone->IsPathHere(inZone.X, inZone.Y);
}

bool Board::IsNestHere(const GlobalizedTilePos& tile) {
    NormalizedTilePos inZone = tile.ConvertToNormalizedTilePos();
    const Zone* zone = GetShownZone(*inZone.ZonePos);
    return zone && zone->IsEntryPointHere(inZone.X, inZone.Y);
}

// Each neighbour is split into cell and place anew, so a road just across the border of a zone
// counts too. The tile itself isn't tested.
bool Board::IsPathAroundHere(const GlobalizedTilePos& tile) {
    using enum PathDirection;
    return std::ranges::any_of(std::array{north, west, east, south},
                               [&](PathDirection to) { return IsPathHere(tile.Next(to)); });
}

int32_t Board::GetTileHeight(const NormalizedTilePos& tile) {
    if (!tile.ZonePos) return -1;
    const Zone* zone = GetShownZone(*tile.ZonePos);
    // The zone says whether there is land, and its -1 is kept. Where a tile basement exists, its
    // height replaces the zone's because it also counts platforms: a tile of height 1 with
    // platforms of 2 gives 3.
    int32_t height = zone ? zone->GetTileHeight(tile.X, tile.Y) : -1;
    const TileBasement* basement = GetZoneBasementByNormalizedPos(*tile.ZonePos).GetTileBasement(tile);
    return height >= 0 && basement ? basement->TileHeight() : height;
}

std::vector<Zone*> Board::GetAllZones() const {
    std::vector<Zone*> zones;
    zoneMatrix.GetAllZoneBasement([&](const ZoneBasement& cell) {
        if (cell.zone) zones.push_back(cell.zone);
    });
    return zones;
}

void Board::ResetZonesPathsCached() {
    for (Zone* zone : GetAllZones()) {
        for (auto& [tileKey, pieces] : zone->pathsCached) {
            for (auto& piece : pieces) piece->UnmarkAsRemoved();
        }
    }
}

// Also finds what it doesn't cover: a turned building stands on other tiles of this square.
void Board::RemoveBuilding(const GameEntity& building, int32_t reach) {
    if (!building.rootTileBasement) return;
    GlobalizedTilePos root = building.rootTileBasement->globalizedTilePos;
    // The end is left out: with the root at X 10 and a reach of 2, columns 8 to 11 are searched.
    for (int32_t y = root.Y - reach; y < root.Y + reach; y++) {
        for (int32_t x = root.X - reach; x < root.X + reach; x++) {
            TileBasement* tile = GetTileBasementByGlobalizedTilePos({x, y});
            // Other buildings within the square keep their tiles.
            if (tile && tile->entity == &building) tile->RemoveEntity();
        }
    }
}

void Board::DisableAllTileBasement() {
    zoneMatrix.GetAllZoneBasement([](const ZoneBasement& cell) {
        cell.GetAllTileBasement([](TileBasement& tile) { tile.collider->SetActive(false); });
    });
}

void Board::DisableAllZoneBasement() {
    zoneMatrix.GetAllZoneBasement([](ZoneBasement& cell) { cell.DisableCollider(); });
}

void Board::EnableTiles(const std::function<bool(const TileBasement&)>& test) {
    zoneMatrix.GetAllZoneBasement([&](const ZoneBasement& cell) {
        cell.GetAllTileBasement([&](TileBasement& tile) {
            if (test(tile)) tile.collider->SetActive(true);
        });
    });
}

void Board::EnableAvailableTileBasement(int32_t minimumHeight) {
    // Height alone decides, platforms included, so a tile with a building on it passes as well.
    EnableTiles([&](const TileBasement& tile) { return tile.TileHeight() >= minimumHeight; });
}

void Board::EnableAllAvailableTileBasement(int32_t minimumHeight) {
    // Clearing must come first, or it would switch off what the last call enables.
    DisableAllTileBasement();
    DisableAllZoneBasement();
    EnableAvailableTileBasement(minimumHeight);
}

void Board::EnableOccupiedTileBasement() {
    // Platforms and previews don't count, as neither is stored in entity.
    EnableTiles([](const TileBasement& tile) { return tile.entity; });
}

void Board::EnableAvailableRoadTileBasement() {
    // A platform lifts a tile above 0 and so takes it out of this choice.
    EnableTiles([](const TileBasement& tile) { return tile.TileHeight() == 0; });
}

void Board::GetEnableZoneBasement(const std::function<void(ZoneBasement&)>& visit) const {
    zoneMatrix.GetAllZoneBasement([&](ZoneBasement& cell) {
        if (cell.collider && cell.collider->IsActive()) visit(cell);
    });
}

}  // namespace keepfront
