/*
 * Settles which ways must go where two directions meet on a tile between zones. The ways that lead
 * out are first counted by gate, then tiles are listed with the indexes of the ways on them, and
 * Resolve is called tile by tile. Indexes refer to the shared list of paths, so that list must
 * keep its order and size until the last tile is done.
 */
#include "game/board/paths/PathConflicts.h"

namespace keepfront {

void PathConflicts::CreatePathCountByExitPoint() {
    for (const auto& path : paths) {
        if (path->LeadsOut()) pathCountByHqExitPoint[path->HqExit().Pos.Key()]++;
    }
}

// Of the two tiles at every junction of zones, one lies in its zone's last column or row. The first tiles
// belong to the headquarters, and on its last tile a way is through.
OrderedMap<int32_t, PathConflicts::PathsByDirection> PathConflicts::GetPathListByDotKey() const {
    constexpr size_t FirstTiles = 5;
    // True for 2, 7 and -3: the zone around 0 spans -2 to 2. The added 10003 keeps the sum from
    // going negative, where the remainder would be too.
    auto isLastOfZone = [](int32_t coordinate) { return (coordinate + 10003) % 5 == 0; };

    OrderedMap<int32_t, PathsByDirection> tiles;
    for (size_t i = 0; i < paths.size(); i++) {
        const std::vector<TilePathDot>& dots = paths[i]->Tiles;
        // Written as at + 1 because the size is unsigned: subtracting from an empty list would
        // wrap around.
        for (size_t at = FirstTiles; at + 1 < dots.size(); at++) {
            const TilePathDot& dot = dots[at];
            if (!isLastOfZone(dot.Pos.X) && !isLastOfZone(dot.Pos.Y)) continue;
            tiles[dot.Pos.Key()][static_cast<size_t>(dot.Direction)].push_back(static_cast<int32_t>(i));
        }
    }
    return tiles;
}

void PathConflicts::Resolve(int32_t tileKey, PathsByDirection& crossing) {
    // Ways removed at an earlier tile no longer count here, so the order of the tiles affects the
    // outcome.
    for (Indexes& indexes : crossing) {
        std::erase_if(indexes, [this](int32_t i) { return paths[i]->IsRemoved; });
    }
    RemoveActualConflict(tileKey, crossing, PathDirection::north, PathDirection::south);
    RemoveActualConflict(tileKey, crossing, PathDirection::east, PathDirection::west);
}

void PathConflicts::RemoveActualConflict(int32_t tileKey, PathsByDirection& crossing, PathDirection a,
                                         PathDirection b) {
    auto along = [&](PathDirection direction) -> Indexes& {
        return crossing[static_cast<size_t>(direction)];
    };
    if (along(a).empty() || along(b).empty()) return;

    constexpr size_t None = std::numeric_limits<size_t>::max();
    size_t shortestA = ShortestWayOut(along(a)), shortestB = ShortestWayOut(along(b));
    // With 20 tiles against 14, a goes. On a tie b goes, and if neither direction leads out, a
    // does.
    PathDirection removed = shortestA == None || shortestB < shortestA ? a : b;

    // Tested first, so a stays when both removals would take a gate's last way.
    if (WouldStarveAGate(along(a))) {
        removed = b;
    } else if (WouldStarveAGate(along(b))) {
        removed = a;
    }
    for (int32_t i : along(removed)) paths[i]->MarkAsRemoved(tileKey, removed);
}

size_t PathConflicts::ShortestWayOut(const Indexes& indexes) const {
    size_t shortest = std::numeric_limits<size_t>::max();
    for (int32_t i : indexes) {
        if (paths[i]->LeadsOut()) shortest = std::min(shortest, paths[i]->Tiles.size());
    }
    return shortest;
}

bool PathConflicts::WouldStarveAGate(const Indexes& removed) const {
    std::unordered_map<int32_t, int32_t> lost;
    for (int32_t i : removed) {
        if (paths[i]->LeadsOut()) lost[paths[i]->HqExit().Pos.Key()]++;
    }
    return std::ranges::any_of(lost, [this](auto& gate) {
        // Compares with the counts taken at the start: 3 lost of 3 starves the gate, 2 of 3 does
        // not. A gate that was never counted cannot starve.
        auto all = pathCountByHqExitPoint.find(gate.first);
        return all != pathCountByHqExitPoint.end() && all->second <= gate.second;
    });
}

}  // namespace keepfront
