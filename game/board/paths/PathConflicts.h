#pragma once

#include "engine/core/Ordered.h"
#include "game/board/paths/TilePath.h"

#include <array>

namespace keepfront {

// The tiles between zones that ways use in opposite directions. On each, one of the directions goes: the one
// whose shortest way out is longer, but not where a gate of the headquarters would lose its last way.
class PathConflicts {
public:
    using Paths = std::vector<std::shared_ptr<TilePath>>;
    using Indexes = std::vector<int32_t>;  // into the paths
    using PathsByDirection = std::array<Indexes, EnumItems<PathDirection>().size()>;

    explicit PathConflicts(const Paths& paths) : paths(paths) {}

    // Later removals never lower the counts.
    void CreatePathCountByExitPoint();

    // The tiles, each with the ways that cross it, by direction.
    OrderedMap<int32_t, PathsByDirection> GetPathListByDotKey() const;

    // Marks the ways that go, and the pieces that they use there.
    void Resolve(int32_t tileKey, PathsByDirection& crossing);

private:
    const Paths& paths;
    std::unordered_map<int32_t, int32_t> pathCountByHqExitPoint;

    void RemoveActualConflict(int32_t tileKey, PathsByDirection& crossing, PathDirection a, PathDirection b);
    size_t ShortestWayOut(const Indexes& indexes) const;
    bool WouldStarveAGate(const Indexes& removed) const;
};

}  // namespace keepfront
