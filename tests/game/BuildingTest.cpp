#include "engine/core/Files.h"
#include "engine/scene/Template.h"
#include "game/board/TileBasement.h"
#include "game/data/ids/HQsType.h"
#include "game/data/ids/NeutralsType.h"
#include "game/data/ids/TowersType.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/EntityManager.h"
#include "game/entities/HQEntity.h"
#include "game/entities/NeutralTowerEntity.h"
#include "tests/game/BoardStage.h"

namespace keepfront {
namespace {

using Tiles = std::vector<GlobalizedTilePos>;

TEST(Footprint, TurnsAboutItsRootTile) {
    struct Case {
        int32_t width, height;
        std::vector<bool> mask;
        Tiles covered[4];  // by quarters
    };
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

// A board with a headquarters, and high ground to build on.
struct Buildings : testing::Test {
    BoardStage stage;
    EntityManager& manager = *EntityManager::Instance();
    ZoneManager& board = *ZoneManager::Instance();
    EntityFactory& factory = *stage.Add<EntityFactory>();

    Buildings() {
        stage.Place("HQ01_NS", 0, 0, "NS");
        stage.Place("ZoneC1_002", 0, 1, "NE");
    }

    // Where the building fits, as it is turned.
    TileBasement* PlaceFor(BuildingEntity& building) {
        for (int32_t y = -2; y <= 7; y++) {
            for (int32_t x = -2; x <= 2; x++) {
                TileBasement& tile = *board.GetTileBasementByGlobalizedTilePos({x, y});
                tile.AddEntityPreview(building);
                bool fits = building.ValidatePlacement();
                tile.RemoveEntityPreview();
                if (fits) return &tile;
            }
        }
        return nullptr;
    }

    BuildingEntity& Make(const std::string& id) {
        BuildingEntity* made = nullptr;
        auto deliver = [&](BuildingEntity& building) { made = &building; };
        if (std::ranges::count(HQsType::Keys, id)) {
            factory.InstantiateHQ(id, nullptr, deliver);
        } else if (std::ranges::count(NeutralsType::Keys, id)) {
            factory.InstantiateNeutralTower(id, nullptr, deliver);
        } else {
            factory.InstantiateRegularTower(id, nullptr, true, nullptr, deliver);
        }
        return *made;
    }

    BuildingEntity& Place(const std::string& id, const GlobalizedTilePos& pos) {
        BuildingEntity& made = Make(id);
        made.SetSaveDataID(manager.GetNewSavedEntityId());
        made.PlaceIt(*board.GetTileBasementByGlobalizedTilePos(pos), true, false);
        manager.AddEntity(made);
        MessageRelay::Dispatch(GameplayEvent::OnBuildingPlace, {&made});
        return made;
    }
};

TEST_F(Buildings, OfTheContentCanAllBeMadePlacedAndRemoved) {
    for (auto* keys : {&TowersType::Keys, &NeutralsType::Keys, &HQsType::Keys}) {
        for (const std::string& id : *keys) {
            SCOPED_TRACE(id);
            BuildingEntity& building = Make(id);
            EXPECT_EQ(building.buildingType, id);
            TileBasement* tile = building.Kind() == BuildingType::HQ
                                     ? board.GetTileBasementByGlobalizedTilePos({0, 0})
                                     : PlaceFor(building);
            ASSERT_TRUE(tile);
            building.PlaceIt(*tile, true, false);
            manager.AddEntity(building);
            stage.Frames(3);
            manager.RemoveAndDestroy(building);
            stage.Frames(1);
            EXPECT_EQ(stage.errors, std::vector<std::string>());
            stage.errors.clear();
        }
    }
}

}  // namespace
}  // namespace keepfront
