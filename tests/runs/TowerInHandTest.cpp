/*
 * Holds a tower over the board, and builds one, through the same hands that a player uses. The
 * first test looks at the Growth object of tiles with props while the card moves from one to the
 * next; the second tries the tiles round the origin.
 */
#include "game/board/ZoneManager.h"
#include "game/data/player/BlueprintData.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"
#include "tools/ScriptedHands.h"

namespace keepfront {
namespace {

TEST(TowerInHand, StandsFreeOfWhatGrowsThere) {
    Stage stage;
    RunPlayer player("GREENS");
    player.Prepare();
    ScriptedHands& game = player.Game();
    std::vector<TileBasement*> grown;
    for (const Zone* zone : ZoneManager::Instance()->GetAllZones()) {
        zone->basement->GetAllTileBasement([&](TileBasement& tile) {
            if (tile.HasProps()) grown.push_back(&tile);
        });
    }
    ASSERT_GE(grown.size(), 2u);
    auto grows = [](const TileBasement* tile) { return tile->Transform().Find("Growth")->object.IsActive(); };

    player.Take(*BlueprintData::ResourceLoad("BPCB01"));
    game.Show(*grown[0]);
    EXPECT_FALSE(grows(grown[0]));
    EXPECT_TRUE(grows(grown[1]));
    game.Show(*grown[1]);
    EXPECT_TRUE(grows(grown[0]));
    EXPECT_FALSE(grows(grown[1]));
    // An empty hand must give the growth back on the tile shown last, after one frame.
    game.Take(nullptr);
    stage.Frames(1);
    EXPECT_TRUE(grows(grown[1]));

    // The program may end while it is refused.
    player.Take(*BlueprintData::ResourceLoad("BPCB01"));
    game.Show(*ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos({0, 0}));
}

TEST(TowerInHand, StandsBesideTheHeadquartersNotInIt) {
    Stage stage;
    RunPlayer player("GREENS");
    player.Prepare();
    const BlueprintData& card = *BlueprintData::ResourceLoad("BPCB01");
    for (int32_t x : {-1, 0, 1}) {
        for (int32_t y : {-1, 0, 1}) EXPECT_FALSE(player.Build(card, {x, y})) << x << ", " << y;
    }
    // The same card can be built here, so the nine refusals above come from the place.
    EXPECT_TRUE(player.Build(card, {2, 2}));
}

}  // namespace
}  // namespace keepfront
