#include "engine/ui/Label.h"
#include "game/Services.h"
#include "game/data/BlueprintData.h"
#include "game/flow/Views.h"
#include "game/rules/CurrenciesService.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"
#include "ui/hud/panel/BuildingView.h"

namespace keepfront {
namespace {

TEST(BuildingPanel, ExplainsAnUpgradeThenBuysItAndSellsTheBuilding) {
    Stage stage;
    RunPlayer player("GREENS");
    player.Prepare();
    const BlueprintData& card = player.FirstBlueprint();
    BuildingEntity* tower = nullptr;
    for (const auto& place : player.BestPlaces(Database::Get<BuildingData>(card.towersType))) {
        if ((tower = player.Build(card, place))) break;
    }
    ASSERT_TRUE(tower);
    Services::CurrenciesService().Add(CurrencySpace::Live, CurrencyType::Reconnaissance, 100);
    ViewManager& views = ViewManager::Instance();
    views.AddView(ViewId::BuildingView, BuildingViewData{tower});
    stage.Frames(3);
    auto* panel = views.GetView<BuildingView>(ViewId::BuildingView);
    ASSERT_TRUE(panel);
    EXPECT_EQ(panel->buildingNameLabel->Text(), tower->data->buildingNameLocString.Text());

    const BuildingUpgradeItemData& option = *tower->Option(0, 1);
    panel->upgradeItems[1]->button->onClick();
    EXPECT_FALSE(option.IsPurchased());
    EXPECT_NE(panel->buildingDescription->Text().find(option.descriptionLocString.Text()), std::string::npos);
    panel->confirmButton->onClick();
    EXPECT_TRUE(option.IsPurchased());
    EXPECT_FALSE(panel->confirmButton->GetObject().IsActive());

    panel->sellButton->onClick();
    stage.Frames(3);
    EXPECT_FALSE(views.IsViewActive(ViewId::BuildingView));
    auto* question = Views::Data<SellConfirmViewData>(ViewId::SellConfirmView);
    ASSERT_TRUE(question);
    EXPECT_EQ(question->BuildingEntity, tower);

    views.AddView(ViewId::BuildingView, BuildingViewData{tower});
    stage.Frames(3);
    tower->Sell();
    stage.Frames(3);
    EXPECT_FALSE(views.IsViewActive(ViewId::BuildingView)) << "what it shows is gone";
}

}  // namespace
}  // namespace keepfront
