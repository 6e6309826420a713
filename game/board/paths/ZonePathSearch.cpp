/*
 * Joins the zones' pieces of road into whole ways, depth first, and calls found while the pieces
 * of one way lie in the list. PathFindingByZone tries the pieces that begin on a tile, and
 * ProcessNextPathFindingByZone goes on to the tile behind the chosen piece or reports a way that
 * ends in a nest. The list and the crossings belong to the current way and are restored after each
 * piece. The list points into the zones' own pathsCached, which must not change during a search.
 */
#include "game/board/paths/ZonePathSearch.h"

#include "game/board/ZoneManager.h"
#include "game/board/paths/ZonePath.h"

namespace keepfront {

static bool IsAtHeadquarters(const GlobalizedTilePos& tile) {
    return tile.ConvertToNormalizedTilePos().ZonePos == NormalizedZonePos();
}

const ZonePathSearch::Pieces* ZonePathSearch::PiecesFrom(const GlobalizedTilePos& tile) const {
    const Zone* zone = ZoneManager::Instance()->GetZoneByGlobalizedTilePos(tile);
    // The zone in hand steps in only where no placed zone covers the tile, and has to pass the
    // same test as the others.
    if (!zone && inHand && inHand->basement->zonePos == *tile.ConvertToNormalizedTilePos().ZonePos)
        zone = inHand;
    return zone && counts(*zone) ? zone->pathsCached.Find(tile.Key()) : nullptr;
}

void ZonePathSearch::PathFindingByZone(const GlobalizedTilePos& tile) {
    const Pieces* beginningHere = PiecesFrom(tile);
    if (!beginningHere) {
        // No road goes on from here, so the way has left the zones that count. One that ran back
        // into the headquarters is no way out and is dropped.
        if (!IsAtHeadquarters(tile)) found();
        return;
    }
    if (isNews && !LeadsToNews(tile)) return;
    std::vector<GlobalizedTilePos> ends;
    for (const auto& piece : *beginningHere) {
        // Removed pieces are passed over before their ends are noted, so they don't hide another
        // piece with the same end.
        if (piece->IsRemoved && !isIgnoreRemovedPath) continue;
        if (seeDotZoneAsRegularZone) {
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
        // The way was already taken back above, so every level of the search can leave here with
        // the list in order.
        if (isEnough) return;
    }
}

// Spreads over all roads that the way hasn't used. Where it arrives, a way without loops arrives as well.
bool ZonePathSearch::LeadsToNews(const GlobalizedTilePos& tile) {
    std::vector<GlobalizedTilePos> reached{tile};
    // The list grows while it is walked, and a tile enters it only once. That ends the search even
    // where roads run in circles.
    for (size_t i = 0; i < reached.size(); i++) {
        const Pieces* beginningHere = PiecesFrom(reached[i]);
        if (!beginningHere) continue;
        for (const auto& piece : *beginningHere) {
            const TilePathDot& end = piece->LastDot();
            GlobalizedTilePos next = end.Pos.Next(end.Direction);
            // Pieces that end in a nest lead to no exit, so they can't bring news.
            if (!piece->NestZoneName.empty() || std::ranges::count(reached, next)) continue;
            Crossings left = crossings;
            bool mayFollow = MayFollow(*piece);
            // This only asks whether the piece could follow the current way. Its crossings must
            // not stay behind for the next piece.
            crossings = left;
            if (!mayFollow) continue;
            if (!PiecesFrom(next) && !IsAtHeadquarters(next) && isNews(end.Pos)) return true;
            reached.push_back(next);
        }
    }
    return false;
}

// Only the first and last tile are tested, not those between.
bool ZonePathSearch::MayFollow(const TilePath& piece) {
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
