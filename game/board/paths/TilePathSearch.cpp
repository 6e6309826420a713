/*
 * Follows the roads depth first, one tile at a time, and copies the current way whenever it comes
 * to the land's edge or into a nest. The way and the crossings are shared by all steps, so each
 * step takes back what it added before the next direction is tried.
 */
#include "game/board/paths/TilePathSearch.h"

#include "game/board/ZoneManager.h"

namespace keepfront {

std::vector<TilePathSearch::Way> TilePathSearch::PathFindingByTile(const GlobalizedTilePos& start) {
    VisitNeighbours(start, PathDirection::none);
    return std::exchange(found, {});
}

void TilePathSearch::VisitNeighbours(const GlobalizedTilePos& tile, PathDirection direction) {
    for (PathDirection next :
         {PathDirection::north, PathDirection::east, PathDirection::west, PathDirection::south}) {
        if (next != Opposite(direction) || direction == PathDirection::none) Visit(tile.Next(next), next);
    }
}

void TilePathSearch::Visit(const GlobalizedTilePos& tile, PathDirection direction) {
    // StepOnto may change the crossings even where it then refuses the tile, so they are put back
    // in both cases.
    Crossings before = crossings;
    if (StepOnto(tile, direction)) {
        VisitNeighbours(tile, direction);
        way.pop_back();
    }
    crossings = before;
}

bool TilePathSearch::StepOnto(const GlobalizedTilePos& tile, PathDirection direction) {
    ZoneManager& board = *ZoneManager::Instance();
    int32_t height = board.GetTileHeight(tile);
    // Behind the edge the way is saved without this tile. An empty way has not stepped onto land
    // yet and is no find.
    if (height == -1 && !way.empty()) found.push_back(way);
    if (height != 0) return false;

    if (board.IsNestHere(tile)) {
        found.push_back(way);
        found.back().push_back({tile, direction});
        return false;
    }
    if (!board.IsPathHere(tile) || !crossings.Allow(way, tile, direction)) return false;
    way.push_back({tile, direction});
    return true;
}

}  // namespace keepfront
