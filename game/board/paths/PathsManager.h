#pragma once

#include "engine/core/Ordered.h"
#include "framework/util/MonoSingleton.h"
#include "game/board/paths/TilePath.h"

#include <functional>

namespace keepfront {

// All ways on which foes come to the headquarters. After the board has changed, they are found anew:
//
//     co_await paths.CreateAllPaths();
//     co_await paths.RemoveInvalidPaths();
//     if (!paths.ValidatePaths()) ...       clean the companion, and once more
//     paths.SortPaths();
//     paths.UpdateDistinctPathCountFromHQ();
class PathsManager : public MonoSingleton<PathsManager> {
public:
    using Path = std::shared_ptr<TilePath>;
    using Indexes = std::vector<int32_t>;  // into Paths

    std::vector<Path> Paths;
    Indexes SortedPaths;  // the shortest first

    // Where the ways of each gate of the headquarters may end at the board's edge, removed or not. Both are
    // keys of tiles.
    using ExitsByGate = OrderedMap<int32_t, std::vector<int32_t>>;
    ExitsByGate pathExitsByHqExitPoint;

    Routine CreateAllPaths();
    // Where ways use a tile in opposite directions, one of the directions goes.
    Routine RemoveInvalidPaths();
    // Whether every gate of the headquarters still has a way.
    bool ValidatePaths() const;
    void SortPaths();
    // Tells everybody that the paths have changed.
    void UpdateDistinctPathCountFromHQ();
    int32_t DistinctPathCountFromHQ() const { return distinctPathCountFromHQ; }
    // How many there will be once this zone lies where the player holds it.
    static int32_t DistinctPathCountWith(Zone& inHand);
    void Clear();

    // Nothing where there is no path.
    Path GetLongestPath() const;
    Path GetShortestPath() const;
    Path GetRandomPath() const;
    // Of those that foes walk now, or of all where none does.
    Path GetRandomPathWithFoes(const std::vector<Path>& walked) const;
    Path GetShortestPathWithFoes(const std::vector<Path>& walked) const;

    Indexes GetLongestPathIndexes() const;
    Indexes GetPathIndexesLongerThan(int32_t length) const;  // the longest first
    // In a random order that stays until the paths change.
    Indexes GetRandomLongPathIndexes();
    // Takes them out of the list.
    static Indexes RandomizePathIndexes(Indexes& pathIndexes);
    // For each exit that has ways: their indexes in a random order, in which every route comes first once.
    std::vector<Indexes> GetRandomPathIndexesByExitPoint(const std::vector<GlobalizedTilePos>& exits) const;

    // The tiles on which ways end. Without a direction for those through all gates of the headquarters.
    std::vector<GlobalizedTilePos> GetExitPoints(PathDirection hqExitDirection, bool onlyAtTheEdge) const;
    std::vector<PathExit> GetExits(bool onlyAtTheEdge) const;

    // Whether a zone in which all these ends of ways would meet leaves no gate a way out. It is dangerous
    // where it takes all ways of one gate: they must then be found anew from the other gates.
    bool IsThisCloseLoopFromTheHQ(const std::vector<int32_t>& exits, bool& isDangerousForPathsFinding) const;

private:
    Indexes longPathIndexes, randomLongPathIndexes;
    int32_t distinctPaths = 0, distinctPathCountFromHQ = 0;  // found, and told to everybody

    void SetDistinctPathCount(int32_t count);

    static bool AreTooMany();
    void FindPaths(const std::function<bool(const Zone&)>& counts = nullptr);
    static ExitsByGate FindExits(const Zone* inHand = nullptr);
    static int32_t CountFronts(const ExitsByGate& exitsByGate);

    Indexes& GetLongPathIndexes();
    Indexes DistributePathIdexesByZonePath(const std::vector<int32_t>& pathIndexes) const;

    void OnInitialize() override;
};

}  // namespace keepfront
