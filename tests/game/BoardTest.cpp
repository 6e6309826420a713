/*
 * Checks the board as a whole: the grid of cells that grows on demand, the tiles with what stands
 * on them, the fog that lifts from placed zones, the wild land around them and the stored zone
 * paths. Each test has a BoardStage of its own and reaches the board through
 * ZoneManager::Instance(). Merely looking up a cell can enlarge the grid and use up random
 * numbers, so the order of lookups is part of what is tested. The fog is read back from the global
 * render properties it writes.
 */
#include "engine/core/Files.h"
#include "engine/render/Properties.h"
#include "game/board/FogOfWar.h"
#include "game/board/UnchartedZone.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/SectionPatternPathsManager.h"
#include "game/board/pointer/ZoneBasementCollider.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/buildings/PlatformEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/rules/RandomService.h"
#include "tests/game/BoardStage.h"

namespace keepfront {

// Counts the cells by asking for the middle tile of each zone from -20 to 20. It has to use a
// question that does not make the board grow, or counting would change the count.
static int Cells(ZoneManager& board) {
    int count = 0;
    for (int32_t y = -20; y <= 20; y++) {
        for (int32_t x = -20; x <= 20; x++) count += board.IsInsideMatrix({5 * x, 5 * y});
    }
    return count;
}

TEST(Board, GrowsWhereverSomebodyLooks) {
    BoardStage stage;
    ZoneManager& board = *ZoneManager::Instance();
    // Seeded before the first lookup, because that one already creates a cell and draws for it.
    RandomService::SetSeed(7);
    ZoneBasement& center = board.GetZoneBasementByNormalizedPos({0, 0});
    EXPECT_EQ(Cells(board), 1);

    // The grid stays a full rectangle around everything looked up so far. {2, 1} stretches it to 3
    // x 2 = 6, {1, 0} lies inside already, {-1, 0} makes it 4 x 2 = 8, {0, -2} makes it 4 x 4 = 16
    // and {3, 3} makes it 5 x 6 = 30.
    struct {
        NormalizedZonePos lookedUp;
        int cells;
    } cases[] = {{{2, 1}, 6}, {{1, 0}, 6}, {{-1, 0}, 8}, {{0, -2}, 16}, {{3, 3}, 30}};
    for (const auto& [pos, cells] : cases) {
        EXPECT_EQ(board.GetZoneBasementByNormalizedPos(pos).zonePos, pos);
        EXPECT_EQ(Cells(board), cells);
    }
    // Growing must not move existing cells, since references to them are held elsewhere, as center
    // is here.
    EXPECT_EQ(&board.GetZoneBasementByNormalizedPos({0, 0}), &center);
    EXPECT_EQ(center.name, "ZoneBasement_0_0");
    EXPECT_EQ(board.GetZoneBasementByNormalizedPos({-1, -2}).name, "ZoneBasement_m1_m2");

    // Each cell's wild land takes two draws.
    int32_t state = RandomService::CurrentSeeds().At(RandomType::Generic);
    RandomService::SetSeed(7);
    // Thirty cells with two draws each, replayed from the same seed, have to end in the same
    // state. A third draw anywhere would change every board grown from a known seed.
    for (int i = 0; i < 2 * 30; i++) RandomService::GetValue(RandomType::Generic);
    EXPECT_EQ(RandomService::CurrentSeeds().At(RandomType::Generic), state);

    // Even a question about a path makes the board grow: tile -25 lies in zone -5, so the grid
    // becomes 9 x 6 = 54.
    EXPECT_FALSE(board.IsPathHere({-25, 0}));
    EXPECT_EQ(Cells(board), 54);
    // The cell exists but bears no zone, which a height of -1 tells apart from ground at height 0.
    EXPECT_EQ(board.GetTileHeight(GlobalizedTilePos(0, 0)), -1);
}

TEST(Board, TilesCarryPlatformsAndBuildings) {
    BoardStage stage;
    ZoneManager& board = *ZoneManager::Instance();
    stage.Place("NestZoneL1_001", 0, 0, "NS");
    TileBasement& tile = *board.GetTileBasementByGlobalizedTilePos({2, 2});
    int32_t height = board.GetTileHeight(tile.globalizedTilePos);
    EXPECT_EQ(tile.name, "TileBasement_2_2");
    EXPECT_TRUE(tile.IsFree());

    // Platforms stack: each raises the tile by one step of 0.25 and leaves it free to build on.
    // The tile's own position lies one step above its height, hence the + 1.
    for (int i = 1; i <= 2; i++) {
        tile.SetEntity(*stage.Add<PlatformEntity>(), true);
        EXPECT_TRUE(tile.IsFree());
        EXPECT_EQ(board.GetTileHeight(tile.globalizedTilePos), height + i);
        EXPECT_EQ(tile.Transform().Position(), Vector3(2, 0.25f * static_cast<float>(height + i + 1), 2));
    }

    // A building on two tiles. Others beside it stay.
    auto *wide = stage.Add<TowerEntity>(), *other = stage.Add<TowerEntity>();
    wide->buildingSize = {2, 1};
    TileBasement& second = *board.GetTileBasementByGlobalizedTilePos({1, 2});
    TileBasement& third = *board.GetTileBasementByGlobalizedTilePos({1, 1});
    // The flag marks the root tile, which is the one the building later names as its own. The
    // second tile only refers to the same entity.
    tile.SetEntity(*wide, true);
    second.SetEntity(*wide, false);
    third.SetEntity(*other, true);
    EXPECT_EQ(wide->RootTileBasement(), &tile);
    EXPECT_FALSE(tile.IsFree() || second.IsFree());
    // The tile at {1, 1} is next to both of the building's tiles, so clearing by area instead of
    // by entity would take the other tower away too.
    board.RemoveBuilding(*wide, wide->Reach());
    EXPECT_TRUE(tile.IsFree() && second.IsFree());
    EXPECT_EQ(third.entity, other);

    int nests = 0;
    // Goes over all 25 tiles of the zone. Exactly one holds the nest, and nothing can be built
    // there.
    for (int32_t y = -2; y <= 2; y++) {
        for (int32_t x = -2; x <= 2; x++) {
            const TileBasement& one = *board.GetTileBasementByGlobalizedTilePos({x, y});
            if (!board.IsNestHere({x, y})) continue;
            nests++;
            EXPECT_FALSE(one.IsFree());
        }
    }
    EXPECT_EQ(nests, 1);
}

TEST(Board, ComesOutOfTheFogZoneByZone) {
    BoardStage stage;
    FogOfWar& fog = *stage.Add<FogOfWar>();
    ZoneManager& board = *ZoneManager::Instance();
    // Sends only the signal, without a real zone, as the fog needs no more than the cell's
    // position.
    auto place = [&](int32_t x) { board.onZonePlaced(board.GetZoneBasementByNormalizedPos({x, 0})); };
    auto zones = [] { return Globals().GetVectors("_ZonePositions"); };
    // The fourth number tells how far a zone has come out of the fog. A new zone starts at 0, and
    // the one before it is finished at once when the next arrives, so zone 1 is at 1 though no
    // time has passed.
    for (int32_t x : {0, 1, 2}) place(x);
    EXPECT_EQ(zones()[1], Vector4(5, 0, 0, 1));
    EXPECT_EQ(zones()[2], Vector4(10, 0, 0, 0));
    stage.Run(0.4f);
    // Uncovering takes one second, and the tolerance allows for the length of a frame. After 1.1
    // seconds in all, the value has stopped at exactly 1.
    EXPECT_NEAR(zones()[2].w, 0.4f, 0.04f);
    stage.Run(0.7f);
    EXPECT_EQ(zones()[2].w, 1);
    EXPECT_EQ(Globals().GetInt("_ZonePositionsCount"), 3);

    // Three zones are there already, so this loop ends with one more than MaxZones. Neither the
    // array nor the count may grow past the limit.
    for (size_t i = 3; i <= FogOfWar::MaxZones; i++) place(0);
    EXPECT_EQ(zones().size(), FogOfWar::MaxZones);
    EXPECT_EQ(Globals().GetInt("_ZonePositionsCount"), static_cast<int32_t>(FogOfWar::MaxZones));
    fog.ResetFogOfWar();
    stage.Run(1);
    EXPECT_EQ(zones()[0], Vector4(0));
    EXPECT_EQ(Globals().GetInt("_ZonePositionsCount"), 0);
}

// Where a zone may come to lie, the hills give way to even ground.
TEST(Board, UnexploredLandOfSomeBiomesIsStrewnWithThings) {
    BoardStage stage;
    for (const std::string faction : {"Faction1", "Faction3"}) {
        SCOPED_TRACE(faction);
        // The faction is copied into the lambda, which outlives this round of the loop. It has to
        // be set before Init, which prepares the factory for it.
        RunningGame::Get().faction = [faction] { return faction; };
        ZoneFactory::Instance().Init();
        ZoneManager& board = *ZoneManager::Instance();
        // Takes away what the round before has placed, so that both factions start from an empty
        // board.
        board.Clear();
        stage.Place("HQ01_NS", 0, 0, "NS");
        board.ApplyMargin();
        bool isStrewn = faction == "Faction3";
        // The land hangs beside the cell's collider under a common parent, so it is found by going
        // up one level and searching down from there.
        auto landAt = [&](int32_t y) -> UnchartedZone& {
            const ZoneBasement& cell = board.GetZoneBasementByNormalizedPos({0, y});
            return *cell.collider->GetTransform().Parent()->object.GetInChildren<UnchartedZone>();
        };
        UnchartedZone& land = landAt(1);
        // One thing for each of the 5 x 5 tiles, but only in the strewn biome and only close to
        // the placed zone.
        EXPECT_EQ(land.propSpawner->GetTransform().ChildCount(), isStrewn ? 25u : 0u);
        EXPECT_EQ(landAt(3).propSpawner->GetTransform().ChildCount(), 0u) << "the fog hides it";

        ZoneBasement& near = board.GetZoneBasementByNormalizedPos({0, 1});
        // While the cell can be chosen, strewn land swaps its built ground for a flat floor, and
        // other land stays as it is. Disabling the collider has to undo the swap.
        near.EnableCollider(true);
        EXPECT_EQ(land.fakeFloor->IsActive(), isStrewn);
        EXPECT_EQ(land.sectionBuilder->GetObject().IsActive(), !isStrewn);
        near.DisableCollider();
        EXPECT_FALSE(land.fakeFloor->IsActive());
        EXPECT_TRUE(land.sectionBuilder->GetObject().IsActive());
    }
}

TEST(ZonePaths, AreThoseOfTheZonesAsTheyAreDrawnNow) {
    BoardStage stage;
    SectionPatternPathsManager& roads = *SectionPatternPathsManager::Instance();
    stage.Wait(roads.CPC_CreateTilePathsPerZone());
    // Works the paths out afresh and compares them with the stored file. Comparing to a bool first
    // keeps a failure from printing both texts in full.
    bool areSame = roads.ToText() == ReadFile(SectionPatternPathsManager::SaveFile());
    EXPECT_TRUE(areSame)
        << "Some zones were redrawn: ninja -C build make-zone-paths && build/make-zone-paths";
}

}  // namespace keepfront
