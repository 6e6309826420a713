/*
 * Checks how ways from the headquarters to the edge of the map and to nests are found, thinned out
 * where they meet, and chosen for foes. Some tests place zones on a BoardStage and let it search.
 * Others build TilePath objects by hand, either for PathConflicts or for the list in PathsManager,
 * because exact lengths and meeting points matter there. Paths are often named by their index in
 * that list, so its order must not change between sorting and asking.
 */
#include "game/board/paths/PathConflicts.h"
#include "game/board/paths/ZonePath.h"
#include "game/board/paths/ZonePathSearch.h"
#include "tests/game/BoardStage.h"

namespace keepfront {

// Gives one line for each path: its last tile, the name of its nest and how many zones it crosses,
// as in "(0,-2) Zone 1". A way that leads to the edge carries the plain name "Zone".
static std::vector<std::string> EndsOf(const PathsManager& paths) {
    std::vector<std::string> ends;
    for (const auto& path : paths.Paths) {
        ends.push_back(fmt::format("{} {} {}", path->LastDot().Pos.ToString(), path->NestZoneName,
                                   path->ZonePath->Zones.size()));
    }
    return ends;
}

TEST(Paths, LeadFromTheHeadquartersToTheEdgeAndToNests) {
    BoardStage stage;
    PathsManager& paths = *PathsManager::Instance();
    stage.Place("HQ01_NS", 0, 0, "NS");
    stage.FindPaths();
    EXPECT_THAT(EndsOf(paths), testing::ElementsAre("(0,-2) Zone 1", "(0,2) Zone 1"));

    Zone& nest = stage.Place("NestZoneL1_001", 0, -1, "NS");
    stage.Place("ZoneC1_001", 0, 1, "NE");
    stage.FindPaths();
    std::vector<std::string> ends = EndsOf(paths);
    ASSERT_EQ(ends.size(), 3u);
    // Zones are five tiles wide. The one at (0,-1) is centred on (0,-5) and ends at y = -7; the
    // one at (0,1) is centred on (0,5) and its east edge is x = 2. The third path is the one into
    // the nest, whose end is checked separately.
    EXPECT_THAT(ends, testing::IsSupersetOf({"(0,-7) Zone 2", "(2,5) Zone 2"}));
    const auto& toNest =
        *std::ranges::find_if(paths.Paths, [](const auto& path) { return !path->LeadsOut(); });
    EXPECT_EQ(toNest->NestZoneName, "NestZoneL1_001");
    EXPECT_TRUE(ZoneManager::Instance()->IsNestHere(toNest->LastDot().Pos));
    EXPECT_EQ(toNest->LastDot().ParentTilePath->zone, &nest);

    // A way goes step by step, and its directions tell how.
    for (const auto& path : paths.Paths) {
        EXPECT_EQ(path->Tiles.front().Pos, GlobalizedTilePos(0, 0));
        for (size_t i = 1; i < path->Tiles.size(); i++) {
            // A tile's direction is the step that led onto it from the tile before, not the step
            // that leaves it.
            EXPECT_EQ(path->Tiles[i - 1].Pos.Next(path->Tiles[i].Direction), path->Tiles[i].Pos);
        }
    }
}

// Ways that meet on one tile, each with its length, the headquarters' gate and its direction there.
struct Meeting {
    struct Way {
        PathDirection direction;
        size_t length;
        // Used as the y of the way's second tile, so ways with the same number leave the
        // headquarters at the same point.
        int gate = 1;
        bool toNest = false;
    };
    std::vector<Way> ways;
    // One entry for each way, in the same order: whether it has to go.
    std::vector<bool> removed;
};

TEST(Paths, KeepOneDirectionWhereTheyMeet) {
    using enum PathDirection;
    // Only opposite directions exclude each other here, so north and east both stay. Otherwise the
    // direction with the shortest way wins as a whole: in the fourth case west has 13 against 14,
    // and its way of 30 stays, too. In the last case south is shortest with 11 but still goes,
    // because without north the second gate would be cut off.
    Meeting cases[] = {
        {{{north, 12}, {east, 15}}, {false, false}},
        {{{north, 12}, {north, 15}, {south, 12}}, {false, false, true}},  // a tie stays north
        {{{north, 12}, {north, 15}, {south, 11}}, {true, true, false}},
        {{{east, 14}, {west, 13}, {west, 30}}, {true, false, false}},
        {{{north, 9, 1, true}, {south, 30}}, {true, false}},  // ways into nests don't count
        {{{north, 9, 1, true}, {south, 9, 1, true}}, {true, false}},
        {{{north, 12}, {north, 12, 2}, {south, 11, 3}}, {false, false, true}},  // the second gate's only way
    };
    const GlobalizedTilePos tile(2, 50);  // in its zone's last column
    for (const auto& [ways, removed] : cases) {
        // The two lists run in parallel. Tiles hold only a raw pointer to their piece, so pieces
        // must keep these objects alive until the checks are done.
        std::vector<std::shared_ptr<TilePath>> paths, pieces;
        auto add = [&](const Meeting::Way& way) {
            auto path = std::make_shared<TilePath>();
            auto piece = pieces.emplace_back(std::make_shared<TilePath>());
            for (size_t i = 0; i < way.length; i++) {
                path->Tiles.push_back({{0, i == 1 ? way.gate : 0}, way.direction, piece.get()});
            }
            // All ways share the tile at index 6, so each needs at least seven tiles; the shortest
            // here has nine.
            path->Tiles[6].Pos = tile;
            path->NestZoneName = way.toNest ? "NestZoneC1_001" : "Zone";
            paths.push_back(path);
        };
        for (const Meeting::Way& way : ways) add(way);
        // Only the second gate has no other way.
        size_t meeting = paths.size();
        for (int gate : {1, 3}) {
            add({none, 20, gate});
            // Moves the extra way off the shared tile again, so that it serves its gate without
            // taking part in the conflict.
            paths.back()->Tiles[6].Pos = {};
        }
        PathConflicts conflicts(paths);
        conflicts.CreatePathCountByExitPoint();
        auto crossings = conflicts.GetPathListByDotKey();
        conflicts.Resolve(tile.Key(), crossings[tile.Key()]);
        for (size_t i = 0; i < meeting; i++) {
            SCOPED_TRACE(fmt::format("way {} of {}", i, meeting));
            // A removed way must be marked itself and also on the piece its tiles belong to.
            EXPECT_EQ(paths[i]->IsRemoved, removed[i]);
            EXPECT_EQ(pieces[i]->IsRemoved, removed[i]);
        }
    }
}

// 5 x 5 crossings have more than a million ways out.
TEST(Paths, CopeWithAnyNumberOfCrossings) {
    BoardStage stage;
    PathsManager& paths = *PathsManager::Instance();
    stage.Place("HQ01_NESW", 0, 0, "NESW");
    // Walks every route zone by zone and collects, for each gate, the tiles where the routes end,
    // each end once. The order of first discovery is kept and matters, since comparing the vectors
    // compares their order, too.
    auto findExits = [&] {  // the plain way
        OrderedMap<int32_t, std::vector<int32_t>> exits;
        ZonePathSearch search;
        search.seeDotZoneAsRegularZone = search.isIgnoreRemovedPath = true;
        search.found = [&] {
            auto& ofGate = exits[(*search.pieces.front())->HqExit().Pos.Key()];
            int32_t end = (*search.pieces.back())->LastDot().Pos.Key();
            if (!std::ranges::count(ofGate, end)) ofGate.push_back(end);
        };
        search.PathFindingByZone({0, 0});
        return exits;
    };
    int count = 0;
    for (int ring : {1, 2}) {
        for (int y = -ring; y <= ring; y++) {
            for (int x = -ring; x <= ring; x++) {
                // Skips the inner squares, which are already filled, and so adds 8 zones in the
                // first ring and 16 in the second. With the headquarters that makes 25.
                if (std::max(std::abs(x), std::abs(y)) != ring) continue;
                stage.Place(fmt::format("ZoneX1_{:03}", 1 + count++ % 10), x, y, "NESW");
                // The plain search tries every route and would soon take too long, so it is
                // compared only while up to 14 zones have been added. The full board is checked
                // after the loops.
                if (count > 14) continue;
                stage.FindPaths();
                EXPECT_EQ(paths.pathExitsByHqExitPoint, findExits());
            }
        }
    }
    ZoneManager::Instance()->ResetZonesPathsCached();
    stage.FindPaths();
    EXPECT_TRUE(paths.ValidatePaths());
    // Five crossings on each of the four sides open to the outside.
    EXPECT_EQ(paths.GetExitPoints(PathDirection::none, true).size(), 20u);
}

TEST(Paths, AnswerWhoSendsFoes) {
    BoardStage stage;
    PathsManager& paths = *PathsManager::Instance();
    // Without any paths both answers are null, so callers have to expect that.
    EXPECT_EQ(paths.GetLongestPath(), nullptr);
    EXPECT_EQ(paths.GetRandomPath(), nullptr);

    // Edges after 10, 30, 26 and 25 tiles, and a nest after 40. The third and the fourth go the same route.
    auto route = std::make_shared<ZonePath>();
    int32_t lengths[] = {10, 30, 26, 25, 40};
    for (int32_t length : lengths) {
        auto path = std::make_shared<TilePath>();
        for (int32_t i = 0; i < length; i++) path->Tiles.push_back({{i, 0}, PathDirection::east});
        // The four outward ways end on the same tile and only the nest lies elsewhere, which makes
        // two exits in all.
        path->Tiles.back().Pos = length == 40 ? GlobalizedTilePos(9, 9) : GlobalizedTilePos(5, 5);
        path->NestZoneName = length == 40 ? "NestZoneC1_001" : "Zone";
        path->ZonePath = length == 26 || length == 25 ? route : std::make_shared<ZonePath>();
        paths.Paths.push_back(path);
    }
    paths.SortPaths();
    // Indexes by rising length: 10, 25, 26, 30 and 40 tiles.
    EXPECT_EQ(paths.SortedPaths, (std::vector{0, 3, 2, 1, 4}));
    // The way of 40 tiles is longer but leads to a nest, so the one of 30 counts here. The index
    // lists below do include the nest.
    EXPECT_EQ(paths.GetLongestPath(), paths.Paths[1]);
    EXPECT_EQ(paths.GetShortestPath(), paths.Paths[0]);
    EXPECT_EQ(paths.GetLongestPathIndexes(), (std::vector{4, 1}));
    EXPECT_THAT(paths.GetRandomLongPathIndexes(), testing::UnorderedElementsAre(4, 1, 2));
    // Random, but asking again without a change has to give the same answer.
    EXPECT_EQ(paths.GetRandomLongPathIndexes(), paths.GetRandomLongPathIndexes());
    EXPECT_EQ(paths.GetExits(false).size(), 2u);
    // The first path has tiles 0 to 9 and only its last one was moved, so the tile before its end
    // is still (8,0).
    EXPECT_EQ(paths.GetExits(true).front().PreviousPoint, GlobalizedTilePos(8, 0));
    EXPECT_TRUE(paths.GetExitPoints(PathDirection::north, false).empty());

    // Three routes lead to this exit, and one has two ways: each route comes in its turn.
    std::vector<std::vector<int32_t>> spread = paths.GetRandomPathIndexesByExitPoint({{7, 7}, {5, 5}});
    ASSERT_EQ(spread.size(), 1u);
    ASSERT_EQ(spread[0].size(), 6u);
    for (size_t i = 0; i < 3; i++) {
        EXPECT_EQ(paths.Paths[spread[0][i]]->ZonePath, paths.Paths[spread[0][i + 3]]->ZonePath);
    }
    EXPECT_THAT(spread[0], testing::IsSupersetOf({0, 1, 2, 3}));
}

}  // namespace keepfront
