/*
 * Checks how the player's money is counted, paid out and forecast, by driving the currency and
 * effect services on a Stage. The Money fixture creates both services, records unlock messages in
 * heard, and owns the effects it adds. Tests change the balance directly, through dispatched
 * gameplay events, or through effects that PlayerEntity turns into gains and income, and then
 * compare balance, messages and forecast. RunningGame's replaceable functions supply the round
 * index, the loading state and the number of battlefronts. Tests that need the player initialise
 * it before adding effects and remove it at the end, since the instance is shared.
 */
#include "framework/services/ServiceHub.h"
#include "game/data/effects/EffectTexts.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/GameplayUnlockCondition.h"
#include "game/data/signals/GameplayUnlockEvent.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/PlayerEntity.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffect.h"
#include "game/rules/GameEffectsService.h"
#include "game/rules/RecurringTransaction.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

using enum GameplayUnlockEvent;
constexpr auto Live = CurrencySpace::Live;
constexpr auto Supply = CurrencyType::Supply;

struct Money : testing::Test, IMessageObserver, IGameEffectOwner {
    Stage stage;
    // Members are built in the order they stand, so the stage is up before Serve creates the
    // services and runs a frame.
    CurrenciesService& currencies = Serve();
    std::vector<std::pair<GameplayUnlockEvent, float>> heard;

    static CurrenciesService& Serve() {
        Routines::Start(ServiceHub::CreateService<CurrenciesService>());
        Routines::Start(ServiceHub::CreateService<GameEffectsService>());
        // The frame runs between starting the routines and fetching the service, so that work they
        // leave for the next frame is done first.
        Program::Frame(Stage::FrameTime);
        return ServiceHub::GetService<CurrenciesService>();
    }

    Money() { MessageRelay::Register<GameplayUnlockEvent>(this); }
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override {
        // The third value of a message is the amount. With fewer than three values at() throws, so
        // a malformed message cannot pass as a recorded one.
        heard.emplace_back(*message.As<GameplayUnlockEvent>(), data.at(2).Get<float>());
    }
    std::string GetGameEffectOwnerId() const override { return "Test"; }

    // Builds an effect on the player with a single number and hands it to the service. The caller
    // keeps the returned pointer only if it wants to remove that very effect later.
    std::shared_ptr<GameEffect> AddEffect(GameEffectType type, float value,
                                          ModificationType kind = ModificationType::raw) {
        auto data = std::make_shared<GameEffectData>();
        data->gameEffectType = type;
        data->gameEffectTarget = GameEffectTarget::Player;
        data->mathEffects = {{.modificationType = kind, .value = value}};
        auto effect = std::make_shared<GameEffect>(this, nullptr, data);
        AddEffectToTheService(effect);
        return effect;
    }
};

TEST_F(Money, IsCountedAsItComesAndGoes) {
    currencies.Set(Supply, 100);
    currencies.StartNewGame();
    // Spending is a negative amount, yet it is counted as a positive 30 in spentOnWave. The
    // balance goes 100 - 30 + 0 + 5 = 75.
    currencies.Add(Live, Supply, -30);
    currencies.Add(Live, Supply, 0);
    currencies.Add(Live, Supply, 5, true);
    const auto& live = currencies.GetCurrency(Supply)[Live];
    EXPECT_EQ(live.currentValue, 75);
    EXPECT_EQ(live.spentOnWave, 30);
    EXPECT_EQ(live.earnedTotal, 5);
    EXPECT_EQ(currencies.Get(CurrencySpace::Display, Supply), 100);
    // Only the spending is heard: adding 0 sends nothing, and neither does the 5 added with true
    // as last argument. The 100 on display also stays, because these calls touch Live alone.
    EXPECT_THAT(heard, testing::ElementsAre(std::pair(OnCurrencySpent, -30.0f)));
}

TEST_F(Money, AddsUpToWholeOnes) {
    // Summing 0.7f thirty times in plain floats can drift away from 21, and EXPECT_EQ allows no
    // tolerance. The 0.5 added afterwards shows that real fractions are kept, so rounding to whole
    // numbers would fail too.
    for (int i = 0; i < 30; i++) currencies.Add(Live, Supply, 0.7f);
    EXPECT_EQ(currencies.Get(Live, Supply), 21);
    currencies.Add(Live, Supply, 0.5f);
    EXPECT_EQ(currencies.Get(Live, Supply), 21.5f);
}

TEST_F(Money, ComesWithEachEventOfItsKind) {
    int round = 0;
    // Captured by reference, so that setting round to 3 further down is seen by the next payment.
    RunningGame::Get().roundIndex = [&] { return round; };
    RecurringTransaction income({GameplayEvent::RoundBegin, {Supply, 10}});
    // 10 raised by 50 % pays 15 on each RoundBegin, hence 30 after two of them. RoundEnd pays
    // nothing, as the transaction is bound to the other event.
    income.quantity.pctModifier = 50;
    income.RegisterMessage();

    MessageRelay::Dispatch(GameplayEvent::RoundEnd);
    MessageRelay::Dispatch(GameplayEvent::RoundBegin);
    EXPECT_EQ(heard.size(), 1u);
    round = 3;
    MessageRelay::Dispatch(GameplayEvent::RoundBegin);
    // The payment at round 0 sent one message, the one at round 3 sends two.
    EXPECT_EQ(heard.size(), 3u);
    EXPECT_EQ(currencies.Get(Live, Supply), 30);

    // An event dispatched while a game is loading must not pay again.
    RunningGame::Get().isLoading = [] { return true; };
    MessageRelay::Dispatch(GameplayEvent::RoundBegin);
    EXPECT_EQ(currencies.Get(Live, Supply), 30);
}

TEST_F(Money, IsChangedByEffectsOnThePlayer) {
    GlobalSettingsData::Instance().generalSettings.zoneRerollCost.quantity = 3;
    PlayerEntity& player = PlayerEntity::GetInstance();
    player.Initialization();

    auto gain = AddEffect(GameEffectType::SupplyGain, 40);
    // A gain is paid as soon as the effect is added and taken back when it is removed. Only the
    // first of the two is heard.
    EXPECT_EQ(currencies.Get(Live, Supply), 40);
    RemoveEffectToTheService(*gain);
    EXPECT_EQ(currencies.Get(Live, Supply), 0);
    EXPECT_EQ(heard.size(), 1u);

    AddEffect(GameEffectType::SupplyProduction, 7);
    auto more = AddEffect(GameEffectType::SupplyProduction, 3);
    EXPECT_EQ(player.GetProductions(GameplayEvent::RoundBegin, Supply, {}), 10);
    // The message carries the whole production, 7 + 3, and not just the 3 that the latest effect
    // brought.
    EXPECT_EQ(heard.back(), std::pair(OnProductionGained, 10.0f));
    RemoveEffectToTheService(*more);
    EXPECT_EQ(player.GetProductions(GameplayEvent::RoundBegin, Supply, {}), 7);

    RunningGame::Get().isLoading = [] { return true; };
    // While loading, the effect is registered but its 40 is not paid out.
    AddEffect(GameEffectType::SupplyGain, 40);
    EXPECT_EQ(currencies.Get(Live, Supply), 0);

    // The cost was set to 3 before the player was initialised, and what the player answers is the
    // minimum.
    EXPECT_EQ(player.ZoneRerollCost().quantity, PlayerEntity::MINIMUM_ZONE_REROLL_COST);

    PlayerEntity::RemoveInstance();
    RunningGame::Get().isLoading = [] { return false; };
    currencies.Set(Supply, 0);
    // The new player takes up the effects the service still holds. The gain of 40 added during
    // loading is one of them, and it is paid now. The extra frame gives anything left over from
    // the removed player the time to show in the balance.
    PlayerEntity::GetInstance().Initialization();
    stage.Frames(1);
    EXPECT_EQ(currencies.Get(Live, Supply), 40) << "the last run's player takes nothing from the next one's";
    PlayerEntity::RemoveInstance();
}

TEST_F(Money, OfEachIncomeIsLiftedByPercentagesWhicheverComesFirst) {
    PlayerEntity& player = PlayerEntity::GetInstance();
    player.Initialization();
    auto income = [&] { return player.GetProductions(GameplayEvent::RoundBegin, Supply, {}); };
    auto half = AddEffect(GameEffectType::SupplyProduction, 50, ModificationType::percentage);
    AddEffect(GameEffectType::SupplyProduction, 20);
    EXPECT_EQ(income(), 30);
    auto more = AddEffect(GameEffectType::SupplyProduction, 100, ModificationType::percentage);
    auto ten = AddEffect(GameEffectType::SupplyProduction, 10);
    // Raw amounts are summed first and percentages are added to each other, not multiplied: (20 +
    // 10) × (1 + 0.5 + 1) = 75. Without the 50 % it is 30 × 2 = 60.
    EXPECT_EQ(income(), 75);
    RemoveEffectToTheService(*half);
    EXPECT_EQ(income(), 60);
    RemoveEffectToTheService(*ten);
    RemoveEffectToTheService(*more);
    EXPECT_EQ(income(), 20);
    PlayerEntity::RemoveInstance();
}

TEST_F(Money, IsLeftAsItIsByAnEffectWithoutItsNumber) {
    PlayerEntity& player = PlayerEntity::GetInstance();
    player.Initialization();
    AddEffect(GameEffectType::SupplyProduction, 20);
    auto data = std::make_shared<GameEffectData>();
    data->gameEffectType = GameEffectType::SupplyProduction;
    data->gameEffectTarget = GameEffectTarget::Player;
    // This effect has no mathEffects. It must count for nothing both when it is added and when it
    // is removed, leaving the 20 of the other one.
    auto forgotten = std::make_shared<GameEffect>(this, nullptr, data);
    AddEffectToTheService(forgotten);
    EXPECT_EQ(player.GetProductions(GameplayEvent::RoundBegin, Supply, {}), 20);
    RemoveEffectToTheService(*forgotten);
    EXPECT_EQ(player.GetProductions(GameplayEvent::RoundBegin, Supply, {}), 20);
    // The exchange empties the list while checking it, so the error expected here does not stay
    // behind in the stage.
    EXPECT_FALSE(std::exchange(stage.errors, {}).empty()) << "somebody is told";
    PlayerEntity::RemoveInstance();
}

TEST_F(Money, IsForeseenWhateverThePlayerHas) {
    PlayerEntity& player = PlayerEntity::GetInstance();
    player.Initialization();
    auto data = std::make_shared<GameEffectData>();
    data->gameEffectType = GameEffectType::SupplyGain;
    data->gameEffectTarget = GameEffectTarget::Player;
    data->gameplayEventTarget = GameplayEvent::RoundBegin;
    data->mathEffects = {{.modificationType = ModificationType::raw, .value = 75}};
    AddEffectToTheService(std::make_shared<GameEffect>(this, nullptr, data));
    for (int tenths = 0; tenths < 10; tenths++) {
        // A forecast taken as the balance after minus the balance before would lose precision
        // here: from 256 on, floats lie twice as far apart, and 250.7 + 75 crosses that line. The
        // result has to be exactly 75 for each tenth.
        currencies.Set(Supply, 250 + static_cast<float>(tenths) / 10);
        EXPECT_EQ(player.GetIncome(GameplayEvent::RoundBegin, Supply, {}), 75) << tenths;
    }
    PlayerEntity::RemoveInstance();
}

// Whatever brings an income says how much, on any number of battlefronts and however many there are of it.
TEST_F(Money, PaysWhatItsTextsTell) {
    PlayerEntity& player = PlayerEntity::GetInstance();
    player.Initialization();
    std::vector<const GameEffectList*> sources;
    for (const SkillData* skill : Database::All<SkillData>()) sources.push_back(&skill->effects);
    for (const BuildingData* building : Database::All<BuildingData>()) {
        sources.push_back(&building->defaultUpgrade.effects);
        for (const BuildingUpgradeLevelData& level : building->upgrades) {
            for (auto* option : {level.upgradeA.get(), level.upgradeB.get()}) {
                // Either option of a level may be absent.
                if (option) sources.push_back(&option->effects);
            }
        }
    }
    int incomes = 0;
    for (int fronts = 1; fronts <= 4; fronts++) {
        RunningGame::Get().distinctPaths = [=] { return fronts; };
        for (const GameEffectList* source : sources) {
            for (const auto& effect : *source) {
                CurrencyType type = effect->gameEffectType == GameEffectType::SupplyProduction
                                        ? CurrencyType::Supply
                                        : CurrencyType::Reconnaissance;
                // Whatever is not supply production was provisionally taken for reconnaissance
                // above, so effects of other kinds are sorted out here.
                if (type != Supply && effect->gameEffectType != GameEffectType::ReconnaissanceProduction)
                    continue;
                auto paid = [&] {
                    const float before = currencies.Get(Live, type);
                    MessageRelay::Dispatch(GameplayEvent::RoundBegin);
                    return currencies.Get(Live, type) - before;
                };
                // Effects are not removed again and pile up over the whole test, so the usual
                // payment is measured anew each time. If earlier ones pay 30 and the total becomes
                // 40, this effect brings 10.
                const float usual = paid();
                AddEffectToTheService(std::make_shared<GameEffect>(this, nullptr, effect));
                const float more = paid() - usual;
                EXPECT_EQ(player.GetIncome(GameplayEvent::RoundBegin, type, {}), more + usual);
                const std::string told = EffectTexts::Sentences({effect});
                // The leading space keeps 5 from being found in "15 more", and {:g} writes 10
                // without decimals, as the text does.
                EXPECT_THAT(told, testing::HasSubstr(fmt::format(" {:g} more", more))) << fronts;
                incomes++;
            }
        }
    }
    // Guards against passing with nothing checked. Each effect counts once for each of the four
    // numbers of battlefronts, so at least 13 are needed.
    EXPECT_GT(incomes, 50);
    PlayerEntity::RemoveInstance();
}

}  // namespace
}  // namespace keepfront
