#pragma once

#include "game/board/paths/Crossings.h"

#include <functional>

namespace keepfront {

// Walks the roads tile by tile, and finds all that lead from a tile to the land's edge or into a nest. This
// takes long: only the pieces that lead through a single zone are found so.
class TilePathSearch {
public:
    using Way = std::vector<TilePathDot>;

    // The tile itself is no part of the ways.
    std::vector<Way> PathFindingByTile(const GlobalizedTilePos& start);

private:
    Way way;
    Crossings crossings;
    std::vector<Way> found;

    void Visit(const GlobalizedTilePos& tile, PathDirection direction);
    bool StepOnto(const GlobalizedTilePos& tile, PathDirection direction);
    void VisitNeighbours(const GlobalizedTilePos& tile, PathDirection direction);
};

}  // namespace keepfront
