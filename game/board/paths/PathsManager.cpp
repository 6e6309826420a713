/*
 * Keeps the list of ways from the headquarters and answers questions about them. CreateAllPaths
 * fills the list, RemoveInvalidPaths thins it over several frames and works out exits and fronts,
 * SortPaths orders it by length, and UpdateDistinctPathCountFromHQ makes the new count public.
 * SortedPaths and the long-path lists hold indexes into Paths, so they are stale after any change
 * to it until they are built again. The getters for longest and shortest ways rely on SortPaths
 * having run.
 */
#include "game/board/paths/PathsManager.h"

#include "engine/core/Texts.h"
#include "engine/core/Time.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/messaging/MessageRelay.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/PathConflicts.h"
#include "game/board/paths/ZonePath.h"
#include "game/board/paths/ZonePathSearch.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/RunningGame.h"
#include "game/rules/RandomService.h"

#include <numeric>
#include <ranges>
#include <unordered_set>

namespace keepfront {

COMPONENT(PathsManager)

// Conflicts are resolved beside the game: each frame gives them this much time.
static constexpr double SecondsPerFrame = 1 / 12000.0;
// Ordinary boards have less than a hundred.
static constexpr size_t MostPaths = 5000;

void PathsManager::OnInitialize() {
    RunningGame::Get().distinctPaths = [] { return Instance()->distinctPathCountFromHQ; };
    RunningGame::Get().exitPoints = [] {
        return static_cast<int32_t>(Instance()->GetExitPoints(PathDirection::none, true).size());
    };
}

Routine PathsManager::CreateAllPaths() {
    // Ordinary boards finish here without waiting for a frame. Otherwise Paths holds partial
    // results between frames and is complete only after the last search.
    if (!AreTooMany()) {
        FindPaths();
        co_return;
    }
    // Many crossings, and no conflict resolved yet: go on as in a run, zone by zone.
    std::vector<Zone*> zones = ZoneManager::Instance()->GetAllZones();
    // Nearest to the headquarters first, measured in steps along the axes, so the counted area
    // grows outward.
    std::ranges::stable_sort(zones, {}, [](const Zone* zone) {
        return std::abs(zone->basement->zonePos.X) + std::abs(zone->basement->zonePos.Y);
    });
    std::unordered_set<const Zone*> counted;
    for (const Zone* zone : zones) {
        counted.insert(zone);
        FindPaths([&](const Zone& one) { return counted.contains(&one); });
        PathConflicts conflicts(Paths);
        conflicts.CreatePathCountByExitPoint();
        for (auto& [tileKey, crossing] : conflicts.GetPathListByDotKey())
            conflicts.Resolve(tileKey, crossing);
        co_await NextFrame{};
    }
    FindPaths();
}

bool PathsManager::AreTooMany() {
    size_t count = 0;
    ZonePathSearch search;
    // Exactly 5000 ways are still accepted; the 5001st sets the flag.
    search.found = [&] { search.isEnough = ++count > MostPaths; };
    search.PathFindingByZone({0, 0});
    return search.isEnough;
}

void PathsManager::FindPaths(const std::function<bool(const Zone&)>& counts) {
    Paths.clear();
    ZonePath::ClearGlobalZonePaths();
    ZonePathSearch search;
    if (counts) search.counts = counts;
    search.found = [&] { Paths.push_back(search.Path()); };
    search.PathFindingByZone({0, 0});
}

Routine PathsManager::RemoveInvalidPaths() {
    // Holds a reference to Paths, and the crossings hold indexes into it. Nothing may add, drop or
    // reorder ways while this routine waits between frames.
    PathConflicts conflicts(Paths);
    conflicts.CreatePathCountByExitPoint();
    co_await NextFrame{};
    auto crossings = conflicts.GetPathListByDotKey();
    co_await NextFrame{};
    double begin = Time::Stopwatch();
    for (auto& [tileKey, crossing] : crossings) {
        // Checked before a tile and not during one, so a slow tile can overrun the budget, but at
        // least one is resolved per frame.
        if (Time::Stopwatch() - begin > SecondsPerFrame) {
            co_await NextFrame{};
            begin = Time::Stopwatch();
        }
        conflicts.Resolve(tileKey, crossing);
    }
    co_await NextFrame{};
    // Erasing shifts the indexes, so it has to wait until all tiles are resolved.
    std::erase_if(Paths, [](const Path& path) { return path->IsRemoved; });
    co_await NextFrame{};
    pathExitsByHqExitPoint = FindExits();
    co_await NextFrame{};
    // Kept apart from the public count, which stays as it was until UpdateDistinctPathCountFromHQ.
    distinctPaths = CountFronts(pathExitsByHqExitPoint);
    co_await NextFrame{};
    // Both lists index the old Paths. Emptying them makes the getters fill them again.
    longPathIndexes.clear();
    randomLongPathIndexes.clear();
}

PathsManager::ExitsByGate PathsManager::FindExits(const Zone* inHand) {
    ExitsByGate exitsByGate;
    ZonePathSearch search;
    search.seeDotZoneAsRegularZone = true;
    search.isIgnoreRemovedPath = true;
    search.inHand = inHand;
    auto gate = [&] { return (*search.pieces.front())->HqExit().Pos.Key(); };
    search.found = [&] {
        // Comes before the lookup that creates the gate's entry, so no gate is stored with an
        // empty list; CountFronts takes the first exit without asking.
        if (!search.LeadsOut()) return;
        std::vector<int32_t>& exits = exitsByGate[gate()];
        int32_t exit = (*search.pieces.back())->LastDot().Pos.Key();
        if (!std::ranges::count(exits, exit)) exits.push_back(exit);
    };
    search.isNews = [&](const GlobalizedTilePos& end) {
        // With no pieces yet there is no gate to ask for, so the check for empty must come first.
        const auto* exits = search.pieces.empty() ? nullptr : exitsByGate.Find(gate());
        return !exits || !std::ranges::count(*exits, end.Key());
    };
    search.PathFindingByZone({0, 0});
    return exitsByGate;
}

// Gates whose ways meet are one front.
int32_t PathsManager::CountFronts(const ExitsByGate& exitsByGate) {
    std::vector<std::vector<int32_t>> fronts;
    for (auto gate = exitsByGate.begin(); gate != exitsByGate.end(); ++gate) {
        const auto& [hqExit, exits] = *gate;
        auto holds = [&](const std::vector<int32_t>& front) { return std::ranges::count(front, hqExit) > 0; };
        if (std::ranges::any_of(fronts, holds)) continue;
        std::vector<int32_t>& front = fronts.emplace_back(1, hqExit);
        for (auto later = std::next(gate); later != exitsByGate.end(); ++later) {
            // Only the first exit is compared. With gates A {7, 8}, B {7, 8} and C {9}, B joins A
            // because it reaches 7 and C stands alone, which makes two fronts.
            if (std::ranges::count(later->second, exits.front())) front.push_back(later->first);
        }
    }
    return static_cast<int32_t>(fronts.size());
}

// A trial count: it loads the zone's tile path but leaves the stored exits and both counts as they
// are.
int32_t PathsManager::DistinctPathCountWith(Zone& inHand) {
    inHand.LoadTilePathFromPattern();
    return CountFronts(FindExits(&inHand));
}

bool PathsManager::ValidatePaths() const {
    std::set<int32_t> gates;
    for (const Path& path : Paths) gates.insert(path->HqExit().Pos.Key());
    // Every gate that had an exit when the exits were last worked out must still have a way. With
    // no exits recorded the answer is no, since all_of alone would say yes.
    return !pathExitsByHqExitPoint.empty() && std::ranges::all_of(pathExitsByHqExitPoint, [&](auto& gate) {
        return gates.contains(gate.first);
    });
}

void PathsManager::SortPaths() {
    SortedPaths.resize(Paths.size());
    std::iota(SortedPaths.begin(), SortedPaths.end(), 0);
    // Shortest first; ways of equal length keep their order in Paths.
    std::ranges::stable_sort(SortedPaths, {}, [this](int32_t i) { return Paths[i]->Tiles.size(); });
    GetRandomLongPathIndexes();
}

void PathsManager::UpdateDistinctPathCountFromHQ() {
    // Set before the message goes out, so that listeners read the new count.
    SetDistinctPathCount(distinctPaths);
    LogNormal(*this, "Paths updated: {0} distinct path from the HQ.", distinctPathCountFromHQ);
    MessageRelay::Dispatch(GameplayEvent::OnPathUpdated);
}

void PathsManager::Clear() {
    Paths.clear();
    SortedPaths.clear();
    longPathIndexes.clear();
    randomLongPathIndexes.clear();
    pathExitsByHqExitPoint.clear();
    SetDistinctPathCount(distinctPaths = 0);
}

// Income grows with it, and texts tell the income.
void PathsManager::SetDistinctPathCount(int32_t count) {
    // The exchange stores the new count and hands back the old one, so the texts are made again
    // only on a real change.
    if (std::exchange(distinctPathCountFromHQ, count) != count) Texts::MakeAgain();
}

bool PathsManager::IsThisCloseLoopFromTheHQ(const std::vector<int32_t>& exits,
                                            bool& isDangerousForPathsFinding) const {
    // Stays true when no gate is touched at all, so the caller gets yes for exits that have
    // nothing to do with the headquarters.
    bool closesLoop = true, takesAll = false;
    for (const auto& [gate, ends] : pathExitsByHqExitPoint) {
        auto joined =
            std::ranges::count_if(ends, [&](int32_t end) { return std::ranges::count(exits, end) > 0; });
        if (joined == 0) continue;
        if (joined < std::ssize(ends)) {
            closesLoop = false;
        } else {
            takesAll = true;
        }
    }
    // One gate loses all its ends while another keeps some. With gates {1, 2} and {3}, taking 1
    // and 3 is dangerous and closes no loop; taking 3 alone closes the loop and is not flagged.
    isDangerousForPathsFinding = takesAll && !closesLoop;
    return closesLoop;
}

PathsManager::Path PathsManager::GetLongestPath() const {
    for (int32_t i : SortedPaths | std::views::reverse) {
        if (Paths[i]->LeadsOut()) return Paths[i];
    }
    LogError(*this, "No non nest zone found");
    // Falls back to the longest way of any kind, so callers get null only when nothing is sorted.
    return SortedPaths.empty() ? nullptr : Paths[SortedPaths.back()];
}

PathsManager::Path PathsManager::GetShortestPath() const {
    for (int32_t i : SortedPaths) {
        if (Paths[i]->LeadsOut()) return Paths[i];
    }
    LogError(*this, "No non nest zone found");
    return SortedPaths.empty() ? nullptr : Paths[SortedPaths.front()];
}

// Needs a list that is not empty, or the upper bound becomes -1. Both callers check first.
static const PathsManager::Path& Draw(const std::vector<PathsManager::Path>& from) {
    return from[RandomService::Range(RandomType::Generic, 0, static_cast<int32_t>(from.size()) - 1)];
}

PathsManager::Path PathsManager::GetRandomPath() const { return Paths.empty() ? nullptr : Draw(Paths); }

PathsManager::Path PathsManager::GetRandomPathWithFoes(const std::vector<Path>& walked) const {
    return walked.empty() ? GetRandomPath() : Draw(walked);
}

PathsManager::Path PathsManager::GetShortestPathWithFoes(const std::vector<Path>& walked) const {
    if (walked.empty()) return GetShortestPath();
    return *std::ranges::min_element(walked, {}, [](const Path& path) { return path->Tiles.size(); });
}

PathsManager::Indexes PathsManager::GetPathIndexesLongerThan(int32_t length) const {
    Indexes longer;
    for (int32_t i : SortedPaths | std::views::reverse) {
        // Ways of exactly this length are included, whatever the name says. The list runs from
        // long to short, so the first shorter one ends the search.
        if (static_cast<int32_t>(Paths[i]->Tiles.size()) < length) break;
        longer.push_back(i);
    }
    return longer;
}

static int32_t Length(const PathsManager::Path& path) {
    return path ? static_cast<int32_t>(path->Tiles.size()) : 0;
}

PathsManager::Indexes PathsManager::GetLongestPathIndexes() const {
    return GetPathIndexesLongerThan(Length(GetLongestPath()));
}

PathsManager::Indexes& PathsManager::GetLongPathIndexes() {
    if (longPathIndexes.empty()) {
        int32_t longest = Length(GetLongestPath()), shortest = Length(GetShortestPath());
        // Keeps the top quarter of the range: with lengths from 20 to 40, most is 15 and ways from
        // 36 tiles up count as long. If longest and shortest are equal, the bound lies one above
        // both.
        auto most = static_cast<int32_t>(static_cast<float>(longest - shortest) * 0.75f);
        longPathIndexes = GetPathIndexesLongerThan(shortest + most + 1);
    }
    return longPathIndexes;
}

// Draws without putting back, so each index comes out once and the caller's list ends up empty.
PathsManager::Indexes PathsManager::RandomizePathIndexes(Indexes& pathIndexes) {
    Indexes random;
    while (!pathIndexes.empty()) {
        auto drawn = pathIndexes.begin() + RandomService::Range(RandomType::Generic, 0,
                                                                static_cast<int32_t>(pathIndexes.size()) - 1);
        random.push_back(*drawn);
        pathIndexes.erase(drawn);
    }
    return random;
}

PathsManager::Indexes PathsManager::GetRandomLongPathIndexes() {
    // This drains longPathIndexes itself, as it is passed by reference; the next call to
    // GetLongPathIndexes computes it anew.
    if (randomLongPathIndexes.empty()) randomLongPathIndexes = RandomizePathIndexes(GetLongPathIndexes());
    return randomLongPathIndexes;
}

std::vector<PathsManager::Indexes> PathsManager::GetRandomPathIndexesByExitPoint(
    const std::vector<GlobalizedTilePos>& exits) const {
    OrderedMap<GlobalizedTilePos, OrderedSet<int32_t>> byExit;
    for (const GlobalizedTilePos& exit : exits) byExit.Add(exit, {});
    for (size_t i = 0; i < Paths.size(); i++) {
        if (auto* indexes = byExit.Find(Paths[i]->LastDot().Pos)) indexes->Add(static_cast<int32_t>(i));
    }
    std::vector<Indexes> spread;
    for (auto& [exit, indexes] : byExit) {
        // Exits where no way ends are left out, so positions in the result need not match those in
        // the argument.
        if (indexes.empty()) continue;
        Indexes shuffled = RandomService::Shuffle(RandomType::Generic, indexes);
        spread.push_back(DistributePathIdexesByZonePath(shuffled));
    }
    return spread;
}

// The first way of every route, then the second of each: short routes begin again.
PathsManager::Indexes PathsManager::DistributePathIdexesByZonePath(const Indexes& pathIndexes) const {
    OrderedMap<const ZonePath*, Indexes> routes;
    size_t most = 0;
    for (int32_t i : pathIndexes) {
        Indexes& route = routes[Paths[i]->ZonePath.get()];
        route.push_back(i);
        most = std::max(most, route.size());
    }
    Indexes distributed;
    for (size_t turn = 0; turn < most; turn++) {
        // Shorter routes repeat to keep their share: A with 4, 7, 9 and B with 2 give 4, 2, 7, 2,
        // 9, 2. The result may thus be longer than the input and hold duplicates.
        for (auto& [zones, route] : routes) distributed.push_back(route[turn % route.size()]);
    }
    return distributed;
}

std::vector<GlobalizedTilePos> PathsManager::GetExitPoints(PathDirection hqExitDirection,
                                                           bool onlyAtTheEdge) const {
    OrderedSet<GlobalizedTilePos> exits;
    for (const Path& path : Paths) {
        // The direction none stands for all gates.
        bool isThroughGate =
            hqExitDirection == PathDirection::none || path->HqExit().Direction == hqExitDirection;
        if (isThroughGate && (!onlyAtTheEdge || path->LeadsOut())) exits.Add(path->LastDot().Pos);
    }
    return {exits.begin(), exits.end()};
}

std::vector<PathExit> PathsManager::GetExits(bool onlyAtTheEdge) const {
    OrderedMap<GlobalizedTilePos, PathExit> exits;
    for (const Path& path : Paths) {
        if (onlyAtTheEdge && !path->LeadsOut()) continue;
        GlobalizedTilePos end = path->LastDot().Pos;
        // The tile before the end shows from where the way arrives. This needs ways of at least
        // two tiles; with fewer, at throws.
        exits.Add(end, {end, path->Tiles.at(path->Tiles.size() - 2).Pos});
    }
    std::vector<PathExit> all;
    for (auto& [tile, exit] : exits) all.push_back(exit);
    return all;
}

}  // namespace keepfront
