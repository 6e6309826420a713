/*
 * Checks the geometry of the board: how tiles map to zones, keys and world positions, and how
 * tiles, directions and building footprints turn by quarters. A zone is five by five tiles with
 * its origin in the middle, so positions within it run from -2 to 2. Most checks go there and back
 * again, so that a conversion and its inverse cannot drift apart.
 */
#include "game/board/places/Footprint.h"
#include "game/board/places/NormalizedTilePos.h"
#include "game/board/places/ZoneMatrixTools.h"
#include "game/board/places/ZoneUtils.h"
#include "game/data/fighters/BuildingData.h"
#include "tests/Stage.h"

namespace keepfront {

TEST(BoardCoordinates, LeadFromTilesToZonesAndBack) {
    // A key is 10000 * y + x + 5000, so {3, 7} gives 75003. This can be undone only while x stays
    // between -5000 and 4999: {5000, 0} would share the key 10000 with {-5000, 1}. The last two
    // rows go close to these limits.
    struct {
        GlobalizedTilePos tile;
        int32_t zoneX, zoneY, x, y, key;
    } cases[] = {{{0, 0}, 0, 0, 0, 0, 5000},     {{2, -2}, 0, 0, 2, -2, -14998},
                 {{3, 7}, 1, 1, -2, 2, 75003},   {{8, -3}, 2, -1, -2, 2, -24992},
                 {{-3, 4}, -1, 1, 2, -1, 44997}, {{4999, -8}, 1000, -2, -1, 2, -70001},
                 {{-4999, 0}, -1000, 0, 1, 0, 1}};
    for (const auto& [tile, zoneX, zoneY, x, y, key] : cases) {
        SCOPED_TRACE(tile.ToString());
        NormalizedTilePos inZone = tile.ConvertToNormalizedTilePos();
        EXPECT_EQ(inZone, (NormalizedTilePos{x, y, NormalizedZonePos(zoneX, zoneY)}));
        EXPECT_EQ(inZone.ConvertToGlobalizedTilePos(), tile);
        EXPECT_EQ(tile.Key(), key);
        EXPECT_EQ(GlobalizedTilePos(key), tile);
    }
    // Halves go to the even neighbour: 2.5 becomes 2 and -0.5 becomes 0, while 3.5 becomes 4 and
    // 1.5 becomes 2. World z turns into the tile's y, and the height is ignored.
    EXPECT_EQ(GlobalizedTilePos::ConvertFromWorldPos({2.5f, 9, -0.5f}), GlobalizedTilePos(2, 0));
    EXPECT_EQ(GlobalizedTilePos::ConvertFromWorldPos({3.5f, 0, 1.5f}), GlobalizedTilePos(4, 2));
    // A zero in either part of the divisor throws, where a bare integer division would be
    // undefined.
    EXPECT_THROW(GlobalizedTilePos(4, 2) / GlobalizedTilePos(1, 0), std::domain_error);
    // The limits are squared distances and both inclusive: 3 * 3 + 4 * 4 = 25.
    EXPECT_TRUE(GlobalizedTilePos(1, 1).IsInsideDistanceRange({4, 5}, 25, 25));
    EXPECT_FALSE(GlobalizedTilePos(1, 1).IsInsideDistanceRange({4, 5}, 0, 24.9f));
}

TEST(BoardCoordinates, TurnByQuarters) {
    // The expected tile and direction are turned one quarter further at the end of each round,
    // independently of the functions under test.
    glm::ivec2 tile(1, -2);
    PathDirection direction = PathDirection::north;
    for (int32_t angle = 0; angle < 360; angle += 90) {
        SCOPED_TRACE(angle);
        auto degrees = static_cast<float>(angle);
        EXPECT_EQ(ZoneUtils::Vecton2IntRotation(1, -2, degrees), tile);
        EXPECT_EQ(ZoneUtils::Vecton2IntRotation(tile.x, tile.y, -degrees), glm::ivec2(1, -2));
        EXPECT_EQ(ZoneUtils::RotateDirection(PathDirection::north, degrees), direction);
        // Zone {2, -1}, tile {2, 2} and height 3 lie at x = 2 * 5 + 2 = 12, z = -1 * 5 + 2 = -3
        // and y = 3 * 0.25, whatever the angle.
        Vector3 place = ZoneMatrixTools::ConvertTileCoordToWorldCoord(angle, 2, -1, 2, 2, 3);
        EXPECT_EQ(place, Vector3(12, 0.75f, -3));  // the corner about which tiles are turned here
        tile = {-tile.y, tile.x};
        direction = ZoneUtils::RotateDirectionToRight(direction);
    }
    EXPECT_EQ(ZoneUtils::RotateDirection(PathDirection::none, 90), PathDirection::none);

    Stage stage;
    // An angle that is no quarter does not throw: it is reported once and the origin comes back.
    // The stage is there to collect that report.
    EXPECT_EQ(ZoneMatrixTools::ConvertTileCoordToWorldCoord(45, 1, 1, 1, 1, 1), Vector3(0));
    EXPECT_EQ(stage.errors, std::vector<std::string>{"Unsupported zoneRotation 45"});
}

using Tiles = std::vector<GlobalizedTilePos>;

TEST(Footprint, TurnsAboutItsRootTile) {
    struct Case {
        int32_t width, height;
        std::vector<bool> mask;
        Tiles covered[4];  // by quarters
    };
    // An empty mask covers the whole rectangle. The root tile stays at {0, 0} in every quarter
    // while the others move round it, so the second tile of the 2x1 shape goes from {-1, 0} over
    // {0, 1} and {1, 0} to {0, -1}. The lists run by y and then by x, and comparing them minds
    // that order.
    for (const Case& one :
         {Case{1, 1, {}, {{{0, 0}}, {{0, 0}}, {{0, 0}}, {{0, 0}}}},
          {2, 1, {}, {{{-1, 0}, {0, 0}}, {{0, 0}, {0, 1}}, {{0, 0}, {1, 0}}, {{0, -1}, {0, 0}}}},
          {2,
           2,
           {true, true, true, false},
           {{{-1, 0}, {0, 0}, {0, 1}},
            {{0, 0}, {1, 0}, {0, 1}},
            {{0, -1}, {0, 0}, {1, 0}},
            {{0, -1}, {-1, 0}, {0, 0}}}}}) {
        BuildingData shape;
        shape.sizeWidth = one.width;
        shape.sizeHeight = one.height;
        shape.tilePositions = one.mask;
        for (int quarter = 0; quarter < 4; quarter++) {
            Footprint footprint(shape, {0, 0}, 90.0f * static_cast<float>(quarter));
            EXPECT_EQ(footprint.Tiles(), one.covered[quarter])
                << one.width << "x" << one.height << " " << quarter;
        }
    }
}

}  // namespace keepfront
