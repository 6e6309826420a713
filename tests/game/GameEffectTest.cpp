/*
 * Tests game effects from the single value up to the service that hands them out. A value keeps
 * its raw and percent modifiers apart, an effect adds itself to a value or takes itself back, and
 * a receiver's handler books which effects it has applied. An effect enters through its owner,
 * reaches the receivers registered with the service, and is looked at again when messages arrive
 * or time passes in a wave. A lasting change has to come off exactly once, so several checks end
 * with the starting values.
 */
#include "game/Services.h"
#include "game/data/effects/PriceOf.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/GameEntity.h"
#include "game/rules/GameEffectHandler.h"
#include "game/rules/GameEffectsService.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

TEST(GameEffectValue, AddsBeforeItMultiplies) {
    struct Case {
        float base, raw, percent, low, high, value;
        int32_t whole;
    };
    constexpr float most = GameEffectValue::MAX_FLOAT_VALUE;
    // The value is base plus raw, times the percents, then capped: (100 + 20) * 1.5 is 180, and
    // 100 - 300 is lifted to 5. The whole number drops the fraction, -2.75 to -2, but a value a
    // hair below a whole one counts as that one, so 5 * 1.6 gives 8 and not 7.
    const Case cases[] = {
        {100, 20, 50, -most, most, 180, 180},
        {100, -300, 0, 5, most, 5, 5},
        {100, 0, 0, -most, 80, 80, 80},
        {-2.75f, 0, 0, -most, most, -2.75f, -2},
        {3e9f, 0, 0, -most, most, most, std::numeric_limits<int32_t>::max()},
        {0, 0, 30, -most, most, 0, 0},
        {5, 0, 60, -most, most, 7.9999995f, 8},  // as near as floats come
    };
    for (const Case& one : cases) {
        GameEffectValue value(one.base);
        value.rawModifier = one.raw;
        value.pctModifier = one.percent;
        value.minimumCap = one.low;
        value.maximumCap = one.high;
        EXPECT_EQ(value.Value(), one.value);
        EXPECT_EQ(value.IntValue(), one.whole);
    }
}

// Cards, upgrades and whatever else has its price.
TEST(GameEffectValue, IsWholeAsAPrice) {
    // 30 percent off 91 is 63.7, paid as 64, while 90 and 20 come to whole prices that a float
    // error must not push up by one. A discount of 100 percent or more costs 0, not less.
    const std::tuple<float, float, int32_t> cases[] = {
        {90, -30, 63}, {20, -30, 14}, {240, -90, 24}, {91, -30, 64}, {5, -100, 0}, {5, -150, 0}, {45, 0, 45}};
    for (auto [price, percent, paid] : cases) {
        GameEffectValue value(price);
        value.pctModifier = percent;
        EXPECT_EQ(PriceOf(value), paid) << price << " " << percent;
    }
}

TEST(GameEffectData, IsReadAsDesignersWriteIt) {
    GameEffectData effect;
    ReadText(R"({"name": "Nests", "gameEffectType": "ExternalGameEffect", "gameEffectTarget": "AllBuildings",
                 "gameEffectTargetByLabels": ["vehicle"], "gameplayEventTarget": "OnCharacterKilled",
                 "scaleEffects": [{"scaleType": "ByWave", "offset": -4, "validScaleRange": [1, 1],
                                   "invalidScaleRangeType": "Zero"}],
                 "externalGameEffects": [{"name": "Faster", "gameEffectType": "RateOfFire",
                                          "mathEffects": [{"value": 12}]}]})",
             effect);
    EXPECT_EQ(effect.gameEffectTargetByLabels, std::vector{EntityLabel::vehicle});
    EXPECT_EQ(effect.gameplayEventTarget, GameplayEvent::OnCharacterKilled);
    // Offset -4 turns wave 5 into 1, the single value in range; wave 6 gives 2, which is outside
    // and becomes 0.
    EXPECT_EQ(effect.ScaleEffect()->GetValidScaleValue(5), 1);
    EXPECT_EQ(effect.ScaleEffect()->GetValidScaleValue(6), 0);
    EXPECT_EQ(effect.externalGameEffects.at(0)->MathEffect()->value, 12);

    // Saves and content name these by number and by word.
    EXPECT_EQ(static_cast<int>(GameEffectType::SetForcedDoctrines), 77);
    // If a new entry shifted these numbers, saved ones would come to mean something else.
    EXPECT_EQ(static_cast<int>(GameplayEvent::EnterZonePlacement), 30);
    EXPECT_EQ(static_cast<int>(GameplayMobileEvent::OnResume), 27);
    EXPECT_EQ(static_cast<int>(FtueEvent::OnBuildingConfirmationBlockState), 29);

    GameEffectData described;
    EXPECT_EQ(described.ParentTitle() + described.ParentDescription(), "");
    ReadText(R"({"parent": {"icon": "icons/eye", "title": "Night Watch", "description": "Sees."}})",
             described);
    EXPECT_EQ(described.ParentTitle() + ": " + described.ParentDescription(), "Night Watch: Sees.");
}

TEST(ScaleEffectData, ReplacesCountsOutsideItsRange) {
    struct Case {
        InvalidScaleRangeType type;
        int32_t under, over;
    };
    using enum InvalidScaleRangeType;
    for (const Case& one : {Case{ZeroOrMax, 0, 5},
                            {MinOrMax, 2, 5},
                            {MinOrZero, 2, 0},
                            {Max, 5, 5},
                            {Min, 2, 2},
                            {Zero, 0, 0}}) {
        // The offset comes first, and both ends belong to the range: 0 becomes 1, below 2; 4
        // becomes 5, still inside; 5 becomes 6, above. The type then picks the replacement for
        // each side.
        ScaleEffectData scale{.offset = 1, .validScaleRange = {2, 5}, .invalidScaleRangeType = one.type};
        EXPECT_EQ(scale.GetValidScaleValue(0), one.under) << NameOf(one.type);
        EXPECT_EQ(scale.GetValidScaleValue(4), 5) << NameOf(one.type);
        EXPECT_EQ(scale.GetValidScaleValue(5), one.over) << NameOf(one.type);
    }
}

TEST(GameEffect, AddsItsPercentsToAValueAndMultipliesANumber) {
    struct Case {
        ModificationType type;
        float first, second, value, number;
    };
    using enum ModificationType;
    // On a value the percents add up: 10 and 20 make 130. On a plain number they multiply: 100 *
    // 1.1 * 1.2 is 132. A loss of 100 percent leaves a tiny rest of the number rather than 0,
    // since from 0 there would be no way back.
    for (const Case& one : {Case{percentage, 10, 20, 130, 132},
                            {percentage, 25, -50, 75, 62.5f},
                            {percentage, 0, -100, 0, 100 * 0x1p-30f},
                            {raw, 10, 20, 130, 130},
                            {raw, -300, 50, -150, -150}}) {
        auto effect = [&](float by) {
            auto data = std::make_shared<GameEffectData>();
            data->mathEffects = {{.modificationType = one.type, .value = by}};
            return std::make_unique<GameEffect>(nullptr, nullptr, data);
        };
        auto first = effect(one.first), second = effect(one.second);
        GameEffectValue value(100), changed = second->GetValue(first->GetValue(value));
        EXPECT_FLOAT_EQ(changed.Value(), one.value);
        // Taken back in the order of application, not in reverse: effects may leave in another
        // order than they came, and the start has to be reached all the same.
        EXPECT_EQ(second->RevertValue(first->RevertValue(changed)), value);

        float number = second->GetFloatValue(first->GetFloatValue(100));
        EXPECT_FLOAT_EQ(number, one.number);
        EXPECT_FLOAT_EQ(second->RevertFloatValue(first->RevertFloatValue(number)), 100);
    }
}

// An owner of effects, in a run of its own.
struct TestRun : IGameEffectOwner {
    Stage stage;
    GameEffectsService& service = Serve();
    int32_t round = 0;
    bool wave = false;
    std::vector<std::string> expired;

    TestRun() {
        RunningGame& game = RunningGame::Get();
        // The hooks read the fields at each call, so a test changes the game by setting round or
        // wave. They hold this, so they must not be called once the run is gone.
        game.roundIndex = [this] { return round; };
        game.isWaveInProgress = [this] { return wave; };
        game.expiredGameEffects = [this]() -> auto& { return expired; };
    }

    static GameEffectsService& Serve() {
        Routines::Start(ServiceHub::CreateService<GameEffectsService>());
        Program::Frame(Stage::FrameTime);
        return ServiceHub::GetService<GameEffectsService>();
    }

    GameEffect& Add(std::string_view definition) {
        auto data = std::make_shared<GameEffectData>();
        ReadText(definition, *data);
        auto effect = std::make_shared<GameEffect>(this, nullptr, data);
        AddEffectToTheService(effect);
        // The local pointer ends here, so the reference is good as long as the effect stays added.
        return *effect;
    }

    // Joined with the effect's name, this makes the id under which an expired effect is
    // remembered, such as TestShort.
    std::string GetGameEffectOwnerId() const override { return "Test"; }
};

struct Receiver : IGameEffectHandlable {
    // Kept as a value with separate modifiers, unlike armor, a plain number that percents multiply
    // and have to be divided out of again.
    GameEffectValue range{4};
    float armor = 80;
    int32_t supply = 0;
    bool isReady = true;
    std::vector<GameEntity*> buildings;  // that it counts
    std::vector<int32_t> partners;       // those for which it has an effect
    std::function<void()> onApply;
    GameEffectHandler handler{*this};

    // True also applies the effects that are already running, which can change the fields at once;
    // they are initialised by now.
    Receiver() { handler.RegisterModifier(true); }

    GameEffectTypes GetSupportedGameEffectTypes() const override {
        return {GameEffectType::MaxDistanceRange, GameEffectType::Armor, GameEffectType::SupplyGain,
                GameEffectType::ExternalGameEffect};
    }
    bool IsTargettedByGameEffect(const GameEffect& effect, GameEntity*) override {
        return effect.data->gameEffectTarget == GameEffectTarget::Player;
    }
    bool IsGameEffectReady() const override { return isReady; }

    int32_t GetGameEffectScaleValue(const GameEffect& effect, const RunAhead& run) override {
        return effect.IsScaledBy(ScaleType::ByBuildingEntity)
                   ? static_cast<int32_t>(buildings.size())
                   : IGameEffectHandlable::GetGameEffectScaleValue(effect, run);
    }
    std::vector<GameEntity*> GetGameEffectScaleEntities(const GameEffect&) override { return buildings; }

    void OnGameEffectApply(GameEffect& effect, GameEntity* involved) override {
        // Emptied before it is called, since the call may add effects that lead back here and
        // would otherwise run it again.
        if (auto once = std::exchange(onApply, nullptr)) once();
        switch (effect.data->gameEffectType) {
            case GameEffectType::ExternalGameEffect:
                partners.push_back(involved->GetSelfId());
                break;
            case GameEffectType::MaxDistanceRange:
                range = effect.GetValue(range);
                break;
            case GameEffectType::Armor:
                armor = effect.GetFloatValue(armor);
                break;
            default:
                supply = effect.GetIntValue(supply);
        }
    }
    // An id is enough to take an effect back, so the building itself isn't needed any more.
    void OnGameEffectRevert(GameEffect& effect, int32_t entityId) override {
        switch (effect.data->gameEffectType) {
            case GameEffectType::ExternalGameEffect:
                std::erase(partners, entityId);
                break;
            case GameEffectType::MaxDistanceRange:
                range = effect.RevertValue(range);
                break;
            case GameEffectType::Armor:
                armor = effect.RevertFloatValue(armor);
                break;
            default:
                supply = effect.RevertIntValue(supply);
        }
    }
};

TEST(GameEffects, ChangeValuesAndTakeThemBackExactly) {
    TestRun run;
    Receiver one;
    auto& wide =
        run.Add(R"({"name": "Wide", "gameEffectType": "MaxDistanceRange", "gameEffectTarget": "Player",
                             "mathEffects": [{"value": 50}]})");
    auto& hard = run.Add(R"({"name": "Hard", "gameEffectType": "Armor", "gameEffectTarget": "Player",
                             "mathEffects": [{"value": 25}]})");
    // Without a modification type the value is a percentage: 4 * 1.5 is 6, and 80 * 1.25 is 100.
    EXPECT_EQ(one.range.Value(), 6);
    EXPECT_EQ(one.armor, 100);

    // Comes two seconds into the next wave.
    run.Add(R"({"name": "Late", "gameEffectType": "MaxDistanceRange", "gameEffectTarget": "Player",
                "customDelayInSeconds": 2, "mathEffects": [{"modificationType": "raw", "value": 2}]})");
    auto& never = run.Add(R"({"name": "Never", "gameEffectType": "Armor", "gameEffectTarget": "Player",
                              "customDelayInSeconds": 2, "mathEffects": [{"value": 900}]})");
    // Time outside a wave doesn't count towards the delay, so these five seconds bring nothing.
    run.stage.Run(5);
    run.wave = true;
    run.stage.Run(1);
    run.RemoveEffectToTheService(never);
    EXPECT_EQ(one.range.Value(), 6);
    run.stage.Run(1.1f);
    // Raw comes before percent, whatever the order of arrival: (4 + 2) * 1.5 is 9, not 6 + 2.
    EXPECT_EQ(one.range.Value(), 9);
    EXPECT_EQ(one.armor, 100);

    // Once more each round, up to the third.
    run.Add(R"({"name": "Grow", "gameEffectType": "MaxDistanceRange", "gameEffectTarget": "Player",
                "scaleEffects": [{"scaleType": "ByWave", "validScaleRange": [1, 3], "invalidScaleRangeType": "Min"}],
                "mathEffects": [{"modificationType": "raw", "value": 1}]})");
    // The scale is the round index plus one. Index 2 gives 3, and (6 + 3) * 1.5 is 13.5; index 3
    // gives 4, which is out of range and falls back to the lowest, 1, for 10.5. Going up and down
    // shows that earlier counts are taken back.
    for (auto [round, value] : {std::pair(2, 13.5f), {0, 10.5f}, {1, 12.0f}, {3, 10.5f}}) {
        run.round = round;
        MessageRelay::Dispatch(GameplayEvent::RoundEnd);
        EXPECT_EQ(one.range.Value(), value) << round;
    }

    // On every second kill, for good.
    auto& loot = run.Add(R"({"name": "Loot", "gameEffectType": "SupplyGain", "gameEffectTarget": "Player",
                             "gameplayEventTarget": "OnCharacterKilled", "eventCountTrigger": 2,
                             "mathEffects": [{"modificationType": "raw", "value": 3}]})");
    // Five kills make two pairs, so 3 is given twice. The sixth kill would complete a third pair,
    // but the effect is gone by then, and what it gave stays.
    for (int i = 0; i < 5; i++) MessageRelay::Dispatch(GameplayEvent::OnCharacterKilled);
    run.RemoveEffectToTheService(loot);
    MessageRelay::Dispatch(GameplayEvent::OnCharacterKilled);
    EXPECT_EQ(one.supply, 6);

    // Ends with the wave, and doesn't come back.
    const char* shortLived = R"({"name": "Short", "gameEffectType": "Armor", "gameEffectTarget": "Player",
                                 "expirations": [{"gameplayEventTarget": "WaveEnd"}],
                                 "mathEffects": [{"modificationType": "raw", "value": 7}]})";
    run.Add(shortLived);
    EXPECT_EQ(one.armor, 107);
    MessageRelay::Dispatch(GameplayEvent::WaveEnd);
    EXPECT_EQ(one.armor, 100);
    EXPECT_EQ(run.expired, std::vector<std::string>{"TestShort"});
    // Its id is on the list of expired ones, so adding it again leaves armor at 100.
    run.Add(shortLived);
    EXPECT_EQ(one.armor, 100);

    run.RemoveEffectToTheService(wide);
    run.RemoveEffectToTheService(hard);
    EXPECT_EQ(one.armor, 80);
    run.RemoveAllEffectCreated();
    EXPECT_EQ(one.range, GameEffectValue(4));
    EXPECT_TRUE(run.stage.errors.empty());
}

struct Building : GameEntity {
    int32_t GetSelfId() const override { return InstanceId(); }
    GameEffectTypes GetSupportedGameEffectTypes() const override { return {}; }
    bool IsTargettedByGameEffect(const GameEffect&, GameEntity*) override { return false; }
    void OnGameEffectApply(GameEffect&, GameEntity*) override {}
    void OnGameEffectRevert(GameEffect&, int32_t) override {}
    std::string GetGameEffectOwnerId() const override { return name; }
    const std::string& GetEntityType() const override { return name; }
    bool IsMatchFilter(const GameEffectFilters&) override { return false; }
};

TEST(GameEffects, BelongToTheBuildingsThatTheyCount) {
    TestRun run;
    Building* all[3];
    for (Building*& one : all) one = run.stage.Add<Building>();
    Receiver tower;
    tower.buildings = {all[0], all[1]};
    run.Add(R"({"name": "Share", "gameEffectType": "ExternalGameEffect", "gameEffectTarget": "Player",
                "scaleEffects": [{"scaleType": "ByBuildingEntity"}]})");
    EXPECT_EQ(tower.partners, (std::vector{all[0]->InstanceId(), all[1]->InstanceId()}));

    // The list changes first and the message follows, because the buildings are counted anew when
    // the message comes.
    tower.buildings = {all[1]};
    MessageRelay::Dispatch(GameplayEvent::OnBuildingRemove, {all[0]});
    EXPECT_EQ(tower.partners, std::vector{all[1]->InstanceId()});
    tower.buildings = {all[2], all[1]};
    MessageRelay::Dispatch(GameplayEvent::OnBuildingPlace, {all[2]});
    // The second building comes first here although the list now names it last: its effect is not
    // taken back and applied again, just the new one is added.
    EXPECT_EQ(tower.partners, (std::vector{all[1]->InstanceId(), all[2]->InstanceId()}));
    run.RemoveAllEffectCreated();
    EXPECT_TRUE(tower.partners.empty());
}

TEST(GameEffects, KeepTheirBooksWhateverTheyCause) {
    TestRun run;
    const char* armor = R"({"name": "Hard", "gameEffectType": "Armor", "gameEffectTarget": "Player",
                            "mathEffects": [{"value": 25}]})";
    // What was missed is not taken back either, and a copy takes over the books with the values.
    Receiver late;
    // Not ready when the effect comes, so it gets nothing. Taking the effect back from it all the
    // same would leave 64 instead of 80.
    late.isReady = false;
    GameEffect& hard = run.Add(armor);
    late.isReady = true;
    Receiver ready;
    EXPECT_EQ(ready.armor, 100);
    Receiver copy;
    // As a new receiver the copy has already got the effect. Its own books are cleared, the
    // changed armor of 100 is copied, and the books of ready come with the new handler;
    // registering with false keeps the effect from being applied a second time, which would make
    // 125.
    copy.handler.Clear();
    copy.armor = ready.armor;
    GameEffectHandler copied(copy, ready.handler);
    copied.RegisterModifier(false);
    run.RemoveEffectToTheService(hard);
    for (Receiver* one : {&late, &ready, &copy}) EXPECT_EQ(one->armor, 80);

    // An effect may destroy whom it would reach next, and bring others.
    auto victim = std::make_unique<Receiver>();
    std::unique_ptr<Receiver> newcomer;
    // Runs in the midst of handing out the first of two effects: a receiver registered later
    // disappears, a new one registers and the second effect is added.
    ready.onApply = [&] {
        victim.reset();
        newcomer = std::make_unique<Receiver>();
        run.Add(armor);
    };
    run.Add(armor);
    // Two effects of the same name both count, each once: 80 * 1.25 * 1.25 is 125. The newcomer
    // must neither miss the one under way nor get it twice.
    EXPECT_EQ(ready.armor, 125);
    EXPECT_EQ(newcomer->armor, 125);

    // Comes again every second of a wave, until it is removed.
    GameEffect& drip =
        run.Add(R"({"name": "Drip", "gameEffectType": "SupplyGain", "gameEffectTarget": "Player",
                                   "gameplayEventTarget": "EachCustomDelay", "customDelayInSeconds": 1,
                                   "mathEffects": [{"modificationType": "raw", "value": 1}]})");
    run.wave = true;
    run.stage.Run(3.2f);
    EXPECT_EQ(ready.supply, 3);
    EXPECT_EQ(late.supply, 3);
    // 12 more seconds, in frames that don't divide a second: with the 3.2 from before they make 15
    // full ones. Dropping the rest at each turn would take about four frames a time and end at 13.
    for (int frame = 0; frame < 40; frame++) Program::Frame(0.3f);
    EXPECT_EQ(ready.supply, 15) << "what a long frame lasts too long counts for the next time";
    run.RemoveEffectToTheService(drip);
    run.stage.Run(3);
    EXPECT_EQ(ready.supply, 15);

    // The two armor effects are still in force, and both come off: 125 / 1.25 / 1.25 is 80.
    run.RemoveAllEffectCreated();
    for (Receiver* one : {&late, &ready, newcomer.get()}) EXPECT_EQ(one->armor, 80);
}

}  // namespace
}  // namespace keepfront
