#pragma once

#include "engine/core/Object.h"
#include "game/board/places/GlobalizedTilePos.h"
#include "game/data/zones/PathDirection.h"

#include <memory>
#include <string>
#include <vector>

namespace keepfront {

class TilePath;
class Zone;
struct ZonePath;

// One tile of a path.
struct TilePathDot {
    GlobalizedTilePos Pos;
    PathDirection Direction = PathDirection::none;  // of the step onto this tile
    TilePath* ParentTilePath = nullptr;             // the zone's own piece of road to which it belongs
};

// A way over the tiles of the board: one that foes walk between the headquarters and the outside, or a piece
// of it that leads through one zone.
class TilePath {
public:
    std::vector<TilePathDot> Tiles;  // from the headquarters outward
    bool IsRemoved = false;

    // "Zone" when it leads out at the board's edge, otherwise the pattern of the nest in which it ends.
    // Pieces that only lead through their zone have none.
    std::string NestZoneName;
    bool LeadsOut() const { return NestZoneName == "Zone"; }

    // For foes' ways: the pieces in their order, and the zones that they cross.
    std::vector<std::shared_ptr<TilePath>> pieces;
    std::shared_ptr<const keepfront::ZonePath> ZonePath;

    // For pieces.
    Ref<Zone> zone;

    const TilePathDot& LastDot() const { return Tiles.back(); }
    // The headquarters' gate through which the way leads.
    const TilePathDot& HqExit() const { return Tiles.at(1); }

    // Marks the way, and those of its pieces that cross this tile in this direction.
    void MarkAsRemoved(int32_t tileKey = 0, PathDirection direction = PathDirection::none);
    void UnmarkAsRemoved() { IsRemoved = false; }
};

// Where a way ends, and the tile before.
struct PathExit {
    GlobalizedTilePos ExitPoint, PreviousPoint;
};

}  // namespace keepfront
