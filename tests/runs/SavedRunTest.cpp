#include "game/Services.h"
#include "game/data/BlueprintData.h"
#include "game/data/BuildingData.h"
#include "game/entities/EntityManager.h"
#include "game/flow/RunStandIn.h"
#include "game/rules/CurrenciesService.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"

namespace keepfront {
namespace {

static float Supply() { return Services::CurrenciesService().Get(CurrencySpace::Live, CurrencyType::Supply); }

// The file is written a little later than it is asked for.
TEST(SavedRun, HoldsOneMoment) {
    Stage stage;
    std::optional<RunPlayer> player(std::in_place, "GREENS");
    player->Prepare();
    float before = Supply();
    const BlueprintData& blueprint = *player->Game().Blueprints().front();
    ASSERT_TRUE(player->Build(blueprint, player->BestPlaces(blueprint.GetBuildingData()).front()));
    ASSERT_LT(Supply(), before - 1);
    stage.Restart();
    player.emplace("");
    player->Prepare();
    EXPECT_EQ(Supply(), std::nearbyint(before));
    EXPECT_EQ(EntityManager::Instance()->Buildings().size(), 1u);
}

}  // namespace
}  // namespace keepfront
