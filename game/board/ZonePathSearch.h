#pragma once

#include "game/board/Crossings.h"

#include <functional>

namespace keepfront {

// Finds every way outward over the placed zones, from piece to piece of their roads. A piece goes on where
// one of the next zone begins on the tile behind its end.
class ZonePathSearch {
public:
    bool seeDotZoneAsRegularZone = false;  // of pieces that begin and end alike, only the first counts
    bool isIgnoreRemovedPath = false;      // follow removed pieces as well

    // Called for each way found, while `pieces` holds it.
    std::function<void()> found;
    std::vector<const std::shared_ptr<TilePath>*> pieces;
    bool isEnough = false;  // ends the search

    void PathFindingByZone(const GlobalizedTilePos& tile);

    // The way that was just found, as one.
    std::shared_ptr<TilePath> Path() const;
    bool LeadsOut() const { return pieces.back()->get()->NestZoneName.empty(); }

private:
    Crossings crossings;

    void ProcessNextPathFindingByZone();
    bool MayFollow(const TilePath& piece);
    bool MayStepOnto(const TilePathDot& dot, const TilePath& piece);
};

}  // namespace keepfront
