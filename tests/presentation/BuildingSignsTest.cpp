/*
 * Checks the signs that buildings and fighters carry: the cell an upgrade sign shows, the marks on
 * neighbours that a rule concerns, and the draining of a lifebar. The fixture prepares a run,
 * unlocks advanced upgrades and fills three currencies; its tests then place two buildings from
 * blueprints, buy or inspect upgrades and read the result from the components. The lifebar test
 * needs only a stage and frames of known length.
 */
#include "engine/core/Time.h"
#include "game/Services.h"
#include "game/board/TileBasement.h"
#include "game/board/ZoneManager.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/signals/GameplayUnlockEvent.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/flow/run/RunDisplay.h"
#include "game/rules/CurrenciesService.h"
#include "presentation/buildings/BuildingAdjacentRange.h"
#include "presentation/buildings/UpgradeUI.h"
#include "presentation/characters/LifebarUI.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"

namespace keepfront {
namespace {

struct BuildingSigns : testing::Test {
    Stage stage;
    RunPlayer player{"GREENS"};

    BuildingSigns() {
        player.Prepare();
        // With the lock answered by a lambda, money alone decides what can be bought until a test
        // closes the lock again.
        RunningGame::Get().hasAdvancedUpgrades = [](auto&) { return true; };
        Have(10000);
    }
    // Sets the balance rather than adding to it, so Have(0) empties all three currencies whatever
    // was earned before.
    static void Have(float amount) {
        for (CurrencyType type : {CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech})
            Services::CurrenciesService().Set(type, amount);
    }

    // Two buildings side by side.
    std::pair<BuildingEntity*, BuildingEntity*> BuildNeighbours(const char* one, const char* other) {
        const auto &first = Database::Get<BlueprintData>(one), &second = Database::Get<BlueprintData>(other);
        // Takes the first place whose eastern tile exists, is free and has a height of at least 1.
        // If no place will do, both pointers are null; the second can also be null alone when its
        // building fails, so callers assert both.
        for (const auto& place : player.BestPlaces(first.GetBuildingData())) {
            GlobalizedTilePos beside = place.Next(PathDirection::east);
            TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(beside);
            if (!tile || !tile->IsFree() || tile->TileHeight() < 1) continue;
            BuildingEntity* made = player.Build(first, place);
            if (made) return {made, player.Build(second, beside)};
        }
        return {};
    }

    template <class T>
    static T& Of(BuildingEntity& building) {
        // The result is dereferenced at once, so the building must carry a T on its object or
        // below it.
        return *building.GetObject().GetInChildren<T>(true);
    }
};

TEST_F(BuildingSigns, TellWhatCanBeImproved) {
    auto [tower, other] = BuildNeighbours("BPCB01", "BPCB01");
    ASSERT_TRUE(tower && other);
    auto& sign = Of<UpgradeUI>(*tower);
    // The column follows the levels bought. The row tells what can be had: 2 when all can be paid,
    // 0 when only some can, 1 when nothing can, and 3 after the third level while nothing more is
    // to be had.
    auto cell = [&] { return std::pair(sign.Cell().x, sign.Cell().y); };
    EXPECT_FALSE(sign.IsShown());
    RunDisplay::Instance().onShowUpgrades(true);
    EXPECT_TRUE(sign.IsShown());
    EXPECT_EQ(cell(), std::pair(0.0f, 2.0f)) << "all of it can be paid";
    tower->BuyUpgrade(0, 0);
    EXPECT_EQ(cell(), std::pair(1.0f, 2.0f));

    Have(0);
    // No frame runs between this purchase and the check, so the sign must be up to date as soon as
    // another building is improved.
    other->BuyUpgrade(0, 0);
    EXPECT_EQ(cell(), std::pair(1.0f, 1.0f)) << "somebody else was improved, and the money is gone";
    auto earn = [](float amount) {
        Services::CurrenciesService().Add(CurrencySpace::Live, CurrencyType::Reconnaissance, amount);
    };
    // Earning exactly this much on an empty balance makes the next option just payable, and taking
    // it away again leaves zero.
    const float price = tower->Option(1, 0)->Cost();
    earn(price);
    stage.Frames(1);
    EXPECT_EQ(cell(), std::pair(1.0f, 0.0f)) << "the next one";
    earn(-price);
    stage.Frames(1);
    EXPECT_EQ(cell(), std::pair(1.0f, 1.0f)) << "spent on something else";

    RunningGame::Get().isWaveInProgress = [] { return true; };
    earn(price);
    // Three seconds fall short of the five-second interval and six pass it, so the income must
    // show at the second check and not at the first.
    stage.Run(3);
    EXPECT_EQ(cell(), std::pair(1.0f, 1.0f)) << "in a wave it is looked at every five seconds";
    stage.Run(3);
    EXPECT_EQ(cell(), std::pair(1.0f, 0.0f)) << "and none of it is forgotten";
    RunningGame::Get().isWaveInProgress = [] { return false; };

    tower->BuyUpgrade(1, 0);
    tower->BuyUpgrade(2, 0);
    EXPECT_EQ(cell(), std::pair(3.0f, 3.0f));
    Have(50);
    other->BuyUpgrade(0, 1);
    EXPECT_EQ(cell(), std::pair(3.0f, 0.0f)) << "the other half of its first level is still to be had";
    tower->BuyUpgrade(0, 1);
    EXPECT_EQ(cell(), std::pair(3.0f, 3.0f));

    Have(10000);
    // The other tower has both options of its first level, so what remains lies behind the lock.
    // Its row is 1 in spite of a full purse.
    RunningGame::Get().hasAdvancedUpgrades = [](auto&) { return false; };
    RunDisplay::Instance().onShowUpgrades(true);
    EXPECT_EQ(Of<UpgradeUI>(*other).Cell().y, 1) << "money opens no lock";
    RunDisplay::Instance().onShowUpgrades(false);
    EXPECT_FALSE(sign.IsShown());
}

TEST_F(BuildingSigns, MarkTheNeighboursThatARuleMeans) {
    auto [workbench, tower] = BuildNeighbours("BPSB04", "BPCB01");
    ASSERT_TRUE(workbench && tower);
    auto& range = Of<BuildingAdjacentRange>(*workbench);
    // The mark is kept in the neighbour's rendering layers and is read back from there as a rule
    // mode; 1 is the value of a building without a mark.
    auto mark = [&] { return static_cast<AdjacendyRuleMode>(tower->RenderingLayers()); };
    constexpr auto Plain = static_cast<AdjacendyRuleMode>(1);
    EXPECT_EQ(mark(), Plain);
    workbench->SetSelected(true);
    EXPECT_EQ(mark(), AdjacendyRuleMode::Include) << "they deal more damage";
    EXPECT_EQ(range.Sources().size(), 1u);
    workbench->SetSelected(false);
    EXPECT_EQ(mark(), Plain);

    // An upgrade that counts Long Guns alone.
    auto rule = std::make_shared<GameEffectData>();
    ScaleEffectData& scale = rule->scaleEffects.emplace_back();
    scale.scaleType = ScaleType::ByBuildingEntity;
    scale.distanceType = DistanceType::TilePos;
    // From 1 to 1 tile: the building next door is at distance 1 and so within reach, which leaves
    // the filter alone to decide between Disable and Enable.
    scale.distanceRange = {1, 1};
    scale.includeFilters.emplace_back().filterType = GameEffectFilterType::TowersType;
    scale.includeFilters[0].towersType = std::string("CB03");
    BuildingUpgradeItemData item;
    // The item shares this rule and `scale` refers into it, so the edits below change what the
    // next inspection reads.
    item.effects = {rule};
    workbench->OnBuildingUpgradeInspected(true, item, 0, 0);
    EXPECT_EQ(mark(), AdjacendyRuleMode::Disable);
    scale.includeFilters[0].towersType = std::string("CB01");
    // The neighbour at distance 1 lies in both ranges, so a longer reach must not cost it the
    // mark. Each inspection also follows the last without a close in between.
    for (float reach : {1.0f, 2.0f}) {
        scale.distanceRange = {1, reach};
        workbench->OnBuildingUpgradeInspected(true, item, 0, 0);
        EXPECT_EQ(mark(), AdjacendyRuleMode::Enable) << reach;
    }
    workbench->OnBuildingUpgradeInspected(false, item, 0, 0);
    EXPECT_EQ(mark(), Plain);
    EXPECT_TRUE(range.HighlightedEntities().empty());
}

TEST(Lifebar, DrainsOnRealTime) {
    Stage stage;
    LifebarUI::Ratio health;
    constexpr float Speed = 2;
    // Game time stands still from here on, so the bar can move only by real time.
    Time::SetScale(0);
    health.DrainTo(0.5f, Speed);
    EXPECT_FLOAT_EQ(health.Shown(Speed), 1);
    // At speed 2, an eighth of a second takes off 0.25, which leads from 1 to 0.75.
    Program::Frame(0.125f);
    EXPECT_FLOAT_EQ(health.Shown(Speed), 0.75f);
    health.DrainTo(0.25f, Speed);
    EXPECT_FLOAT_EQ(health.Shown(Speed), 0.75f) << "a second hit goes on from there";
    // The way from 0.75 to 0.25 needs a quarter of a second. Half a second is more than enough, so
    // the bar has to stop at its target and not run past it.
    Program::Frame(0.5f);
    EXPECT_FLOAT_EQ(health.Shown(Speed), 0.25f);
    health.DrainTo(1, Speed);
    EXPECT_FLOAT_EQ(health.Shown(Speed), 0.25f) << "it never rises by itself";
}

}  // namespace
}  // namespace keepfront
