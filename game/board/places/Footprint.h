#pragma once

#include "game/board/places/GlobalizedTilePos.h"

#include <vector>

namespace keepfront {

class BuildingData;

// How a building lies on the board: a rectangle, perhaps with gaps, turned about the cell on its root tile.
class Footprint {
public:
    Footprint(const BuildingData& shape, const GlobalizedTilePos& root, float angle);

    GlobalizedTilePos start, end;                  // its corners
    std::vector<GlobalizedTilePos> Tiles() const;  // that it covers, row by row

    // Whether it covers a tile, or one of the square round it. The square has no corners.
    bool Covers(const GlobalizedTilePos& tile) const;
    bool IsInRange(const GlobalizedTilePos& tile, int32_t expandedBy) const;

private:
    const BuildingData& shape;
    GlobalizedTilePos root;
    float angle;
};

}  // namespace keepfront
