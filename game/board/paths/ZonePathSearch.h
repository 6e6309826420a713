#pragma once

#include "game/board/paths/Crossings.h"

#include <functional>

namespace keepfront {

// Finds every way outward over the placed zones, from piece to piece of their roads. A piece goes on where
// one of the next zone begins on the tile behind its end.
class ZonePathSearch {
public:
    bool seeDotZoneAsRegularZone = false;  // of pieces that begin and end alike, only the first counts
    bool isIgnoreRemovedPath = false;      // follow removed pieces as well

    // Zones that don't count are as good as not there.
    std::function<bool(const Zone&)> counts = [](auto&) { return true; };
    const Zone* inHand = nullptr;  // while this one counts where the player holds it

    // Called for each way found, while `pieces` holds it.
    std::function<void()> found;
    std::vector<const std::shared_ptr<TilePath>*> pieces;
    bool isEnough = false;  // ends the search

    // With this test, ways are left out that can only end where it says no. On boards with many crossings
    // their number has no bounds.
    std::function<bool(const GlobalizedTilePos& end)> isNews;

    void PathFindingByZone(const GlobalizedTilePos& tile);

    // The way that was just found, as one.
    std::shared_ptr<TilePath> Path() const;
    bool LeadsOut() const { return pieces.back()->get()->NestZoneName.empty(); }

private:
    using Pieces = std::vector<std::shared_ptr<TilePath>>;
    Crossings crossings;

    const Pieces* PiecesFrom(const GlobalizedTilePos& tile) const;
    bool LeadsToNews(const GlobalizedTilePos& tile);
    void ProcessNextPathFindingByZone();
    bool MayFollow(const TilePath& piece);
    bool MayStepOnto(const TilePathDot& dot, const TilePath& piece);
};

}  // namespace keepfront
