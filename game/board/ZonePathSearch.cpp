/*
 * Searches the roads depth first. PathFindingByZone tries the pieces that begin on a tile, and
 * ProcessNextPathFindingByZone either steps to the tile behind a piece's end or reports a way; the
 * two call each other until no road goes on. `pieces` is the stack of the way so far, so `found`
 * has to read it, or call Path, before it returns. It points into the zones' caches, which must
 * not change during a search.
 */
#include "game/board/ZonePathSearch.h"

#include "game/board/ZoneManager.h"
#include "game/board/ZonePath.h"

namespace keepfront {

void ZonePathSearch::PathFindingByZone(const GlobalizedTilePos& tile) {
    Zone* zone = ZoneManager::Instance()->GetZoneByGlobalizedTilePos(tile);
    auto* beginningHere = zone ? zone->pathsCached.Find(tile.Key()) : nullptr;
    if (!beginningHere) {
        // The road ends here. The way counts, unless it has run into the zone at the default
        // position.
        bool isAtHeadquarters = tile.ConvertToNormalizedTilePos().ZonePos == NormalizedZonePos();
        if (!isAtHeadquarters) found();
        return;
    }
    std::vector<GlobalizedTilePos> ends;
    for (const auto& piece : *beginningHere) {
        if (piece->IsRemoved && !isIgnoreRemovedPath) continue;
        if (seeDotZoneAsRegularZone) {
            // The end is noted before MayFollow is asked, so a later piece to the same end is
            // skipped even if this one is refused.
            GlobalizedTilePos end = piece->LastDot().Pos;
            if (std::ranges::count(ends, end)) continue;
            ends.push_back(end);
        }
        if (!MayFollow(*piece)) continue;
        Crossings left = crossings;
        pieces.push_back(&piece);
        ProcessNextPathFindingByZone();
        pieces.pop_back();
        crossings = left;
        // Comes after the piece is taken off, so that `pieces` is balanced even when the search is
        // cut short.
        if (isEnough) return;
    }
}

bool ZonePathSearch::MayFollow(const TilePath& piece) {
    // The tiles between the first and the last are not tested.
    return MayStepOnto(piece.Tiles.front(), piece) && MayStepOnto(piece.LastDot(), piece);
}

// Only what leads through the piece's own zone can lie on its tiles.
bool ZonePathSearch::MayStepOnto(const TilePathDot& dot, const TilePath& piece) {
    for (const auto* before : pieces) {
        if ((*before)->zone != piece.zone) continue;
        if (!crossings.Allow((*before)->Tiles, dot.Pos, dot.Direction)) return false;
    }
    return true;
}

void ZonePathSearch::ProcessNextPathFindingByZone() {
    const TilePathDot& end = pieces.back()->get()->LastDot();
    if (LeadsOut()) {
        PathFindingByZone(end.Pos.Next(end.Direction));
    } else {
        found();
    }
}

// Needs at least one piece, since LeadsOut looks at the last.
std::shared_ptr<TilePath> ZonePathSearch::Path() const {
    auto path = std::make_shared<TilePath>();
    size_t length = 0;
    for (const auto* piece : pieces) length += (*piece)->Tiles.size();
    path->Tiles.reserve(length);
    path->pieces.reserve(pieces.size());
    for (const auto* piece : pieces) {
        path->Tiles.insert(path->Tiles.end(), (*piece)->Tiles.begin(), (*piece)->Tiles.end());
        path->pieces.push_back(*piece);
    }
    path->NestZoneName = LeadsOut() ? "Zone" : path->pieces.back()->NestZoneName;
    path->ZonePath = ZonePath::ConvertFromTiles(*path);
    return path;
}

}  // namespace keepfront
