/*
 * Plays runs in small steps on a board stage, by sending messages and setting the round, and
 * watches which conditions are met, saved, announced and shown. The fixture collects the announced
 * ids in order and can reopen the game on its save. Conditions are also built singly from JSON,
 * and then the test has to initialise them itself before it asks them anything. The numbers told
 * in texts are held against the goals in the data.
 */
#include "dormant/localization/ContextTriggersLocalizationData.h"
#include "engine/core/Files.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/player/HeroData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/entities/EntityManager.h"
#include "game/flow/GameRoundService.h"
#include "game/meta/achievements/AchievementManager.h"
#include "game/meta/achievements/AchievementProgressSaveComponent.h"
#include "game/meta/achievements/AchievementsSaveComponent.h"
#include "game/meta/achievements/AchievementsService.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "game/saved/ProgressSaveComponent.h"
#include "tests/game/BoardStage.h"

#include <regex>

namespace keepfront {
namespace {

using Tell = GameplayUnlockMessages;

// The key in the JSON picks the class, so a trigger used here must be registered under that name;
// an unknown one throws a JsonError.
static std::unique_ptr<ContextTriggerData> Condition(const std::string& json) {
    std::unique_ptr<ContextTriggerData> condition;
    ReadText(json, condition);
    return condition;
}

struct Achievements : testing::Test, IMessageObserver {
    BoardStage stage;
    std::vector<std::string> announced;

    Achievements() { MessageRelay::Register<AchievementEvent>(this); }
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override {
        if (message != AchievementEvent::AchievementComplete) return;
        const std::string& id = Signal<AchievementEvent::AchievementComplete>::Read(data)->UniqueID();
        EXPECT_TRUE(SaveSystem::GetComponent<AchievementsSaveComponent>()->IsComplete(id)) << "saved first";
        announced.push_back(id);
    }
    // What was reached has to be saved first, as the reopened stage goes on from the save. The
    // fixture registers again so that later announcements still arrive.
    void Reopen() {
        SaveSystem::RequestImmediateSave();
        stage.Reopen();
        MessageRelay::Register<AchievementEvent>(this);
    }

    static Achievement& Find(const std::string& id) {
        return *ServiceHub::GetService<AchievementsService>().GetAchievementFromId(id);
    }
    static void EndWave(int32_t wave) {
        // roundIndex counts from zero, so wave 10 is index 9. It is set before the message so that
        // conditions that look at the round on hearing it find the right one.
        Services::GameRoundService().roundIndex = wave - 1;
        MessageRelay::Dispatch(GameplayEvent::WaveEnd);
    }
    static void Begin(bool isContinued = false) {
        GlobalSettingsData::Instance().SetRunData(1);
        Signal<GameplayEvent::GameBegin>::Send(isContinued);
    }
};

TEST_F(Achievements, AreReachedOnce) {
    auto times = [&] { return std::ranges::count(announced, "TheLampStillBurns"); };
    Begin();
    EndWave(9);
    EXPECT_EQ(times(), 0);
    EndWave(10);
    EndWave(11);
    EXPECT_EQ(times(), 1);

    Reopen();
    EXPECT_TRUE(Find("TheLampStillBurns").IsComplete());
    EXPECT_TRUE(ServiceHub::GetService<AchievementsService>().GetDateObtained("TheLampStillBurns"));
    EndWave(12);
    EXPECT_EQ(times(), 1);
}

// However a language groups them.
static std::vector<int32_t> NumbersIn(const std::string& text) {
    // Joins groups of three digits, so "1.000" becomes 1000 while "2,5" stays two numbers. The two
    // no-break spaces take several bytes in UTF-8, so they are alternatives and not part of the
    // bracket, which would match single bytes.
    const std::regex groups("([0-9])(?:[., ]|\u00A0|\u202F)([0-9]{3})(?![0-9])"), number("[0-9]+");
    const std::string plain = std::regex_replace(text, groups, "$1$2");
    std::vector<int32_t> numbers;
    for (std::sregex_iterator one(plain.begin(), plain.end(), number), end; one != end; ++one)
        numbers.push_back(std::stoi(one->str()));
    return numbers;
}

TEST_F(Achievements, AndUnlocksAskForWhatTheirTextsTell) {
    auto check = [](const LocalizedString& text, const std::vector<int32_t>& goals) {
        for (int32_t told : NumbersIn(text.Text()))
            EXPECT_TRUE(std::ranges::count(goals, told)) << text.Text();
    };
    auto checkUnlocks = [&](const std::vector<UnlockableConditionData>& conditions) {
        for (auto& one : conditions)
            check(one.conditionDescriptionLocString, {static_cast<int32_t>(one.targetValue)});
    };
    const std::string all = ReadContent("achievements.json");
    auto goalsOf = [&](Achievement& one) {
        // Cuts out the achievement's own entry by the layout of the file: it ends where the next
        // line begins with four spaces and a quote. For the last entry end is npos, and substr
        // then runs to the end of the text.
        const size_t begin = all.find("\"" + one.UniqueID() + "\":"), end = all.find("\n    \"", begin);
        std::vector<int32_t> goals = NumbersIn(all.substr(begin, end - begin));
        for (const ContextTriggerProgress& progress : one.GetConditionsProgress())  // some are counted
            goals.push_back(static_cast<int32_t>(progress.target));
        return goals;
    };
    for (const std::string& language : Texts::Languages()) {
        Texts::SetLanguage(language);
        for (Achievement* one : ServiceHub::GetService<AchievementsService>().GetAllAchievements())
            check(one->Data().descriptionLocId, goalsOf(*one));
        for (const BuildingData* one : Database::All<BuildingData>()) {
            checkUnlocks(one->gameplayUnlockConditions);
            checkUnlocks(one->advanceUpgradeUnlockConditions);
        }
        for (const SkillData* one : Database::All<SkillData>()) checkUnlocks(one->gameplayUnlockConditions);
        for (const HeroData* one : Database::All<HeroData>()) checkUnlocks(one->gameplayUnlockConditions);
    }
}

TEST_F(Achievements, OfTheLastRunDontHelpInTheNext) {
    auto wave = Condition(R"({"ReachWave": {"target": 8}})");
    wave->Initialize();
    EndWave(9);
    EXPECT_TRUE(wave->IsFulfilled());
    Services::GameRoundService().roundIndex = 0;  // its board is laid before the run begins
    // GameBegin hasn't been sent yet, so the condition must look at the round itself and not at
    // what it held after wave 9.
    EXPECT_FALSE(wave->IsFulfilled());
    Begin();
    EXPECT_EQ(wave->CurrentValue(), 0);
}

TEST_F(Achievements, CountOnWhenTheRunIsContinued) {
    const std::string json = R"({"CurrencySpent": {"target": 100, "currency": "Supply"}})";
    auto condition = Condition(json);
    condition->Initialize();
    Begin();
    // Only spending of Supply counts, and in whole units: 60.9 gives 60, while Tech and the gain
    // of 10 add nothing.
    Tell::CurrencyChanged(CurrencyType::Supply, -60.9f);
    Tell::CurrencyChanged(CurrencyType::Tech, -60);
    Tell::CurrencyChanged(CurrencyType::Supply, 10);
    EXPECT_EQ(condition->CurrentValue(), 60);
    // With the condition gone, the 60 can come back only from the save. The 7 spent after Save()
    // must not turn up there, or the continued run would begin at 67.
    condition.reset();
    Services::ProgressDataService().Save();
    Tell::CurrencyChanged(CurrencyType::Supply, -7);  // after that, it goes with what it bought
    Reopen();

    condition = Condition(json);
    condition->Initialize();
    Begin(true);
    EXPECT_EQ(condition->CurrentValue(), 60);
    Tell::CurrencyChanged(CurrencyType::Supply, -40);
    EXPECT_TRUE(condition->IsFulfilled());
    Begin();
    EXPECT_EQ(condition->CurrentValue(), 0);
    auto* saved = SaveSystem::GetComponent<AchievementProgressSaveComponent>();
    EXPECT_EQ(saved->GetCurrencySpent("Supply"), 0);
}

TEST_F(Achievements, ThatAskForNothingAreNeverReached) {
    // With no heroes and a target of 0, a plain comparison would hold from the start; a goal of
    // nothing must stay unmet.
    GlobalSettingsData::Instance().heroesSettings.heroesOrder.clear();
    auto allHeroes = Condition(R"({"CompleteExpeditionWithFactionAndDifficulty": {"targetCount": 0}})");
    allHeroes->Initialize();
    EXPECT_FALSE(allHeroes->IsFulfilled());
}

TEST_F(Achievements, AreSeenWhenTheyMayBe) {
    auto isListed = [](const std::string& id) {
        return std::ranges::count(ServiceHub::GetService<AchievementsService>().GetActiveAchievements(),
                                  &Find(id)) > 0;
    };
    EXPECT_TRUE(isListed("StillHere"));
    EXPECT_FALSE(isListed("AnEarlyNight")) << "hidden";
    MessageRelay::Dispatch(GameplayMobileEvent::OnForfeit);
    EXPECT_TRUE(isListed("AnEarlyNight"));
}

TEST_F(Achievements, CountTheCodexAFrameLater) {
    auto foes = [] {
        return ServiceHub::GetService<AchievementsService>().GetAchievementProgress("ElevenOldOnes").at(0);
    };
    stage.Frames(2);
    EXPECT_EQ(foes(), (ContextTriggerProgress{false, true, 0, 11}));
    // The names are written straight into the save, so the message has to be sent by hand. Two of
    // the three count towards the eleven.
    Services::ProgressDataService().ProgressSaveData().SeenFoes = {"FW01", "FW02", "F01"};
    MessageRelay::Dispatch(GameplayUnlockEvent::OnSeeFoe);
    stage.Frames(2);
    EXPECT_EQ(foes().current, 2);
}

TEST_F(Achievements, OfTheCodexWaitWhileNothingIsNoted) {
    auto meet = [] { return ProgressSaveComponent::See(&ProgressSaveData::SeenWeapons, "Mortar"); };
    // While noting is off, See neither reports nor stores, so the same weapon is still new
    // afterwards.
    Services::ProgressDataService().DisableSeen();
    EXPECT_FALSE(meet());
    Services::ProgressDataService().EnableSeen();
    EXPECT_TRUE(meet());
    EXPECT_FALSE(meet()) << "known by now";
}

TEST_F(Achievements, AreShownOneAfterAnother) {
    std::vector<std::string> shown;
    bool isOpen = false;
    AchievementManager::Instance()->showPopup = [&](Achievement& achievement) -> Routine {
        // The popup stays open until the test clears isOpen, and a second one begun meanwhile
        // fails here. The captures live in the lambda object, so that must outlast the running
        // routine.
        EXPECT_FALSE(std::exchange(isOpen, true));
        shown.push_back(achievement.UniqueID());
        while (isOpen) co_await NextFrame{};
    };
    MessageRelay::Dispatch(GameplayMobileEvent::OnForfeit);
    EndWave(45);
    stage.Frames(2);
    EXPECT_THAT(shown, testing::ElementsAre("AnEarlyNight"));
    // Each pass closes the open popup, checks that just one more was shown than in the pass
    // before, and gives the next one two frames to open. The loop ends when none did.
    for (size_t closed = 1; std::exchange(isOpen, false); closed++) {
        EXPECT_EQ(shown.size(), closed);
        stage.Frames(2);
    }
    EXPECT_EQ(shown, announced);
}

struct Counter : ContextTriggerData {
    int32_t goal = 2;
    // Makes goal readable from the JSON. OnInitialize then turns it into the target, so a Counter
    // must be initialised before its fulfilment means anything.
    FIELDS(goal)
    void OnInitialize() override { targetValue = goal; }
    void HandleMessage(const Message&, const std::vector<Boxed>&) override {}
    bool IsFulfilled() override { return currentValue >= targetValue; }
};
CONTEXT_TRIGGER(Counter)

TEST(ContextTrigger, TellsProgressOnceAndFulfilmentEachTime) {
    Stage stage;
    auto condition = Condition(R"({"Counter": {"goal": 2}})");
    std::string told;
    condition->OnProgressUpdated = [&](auto&, auto&) { told += "p"; };
    condition->OnContextTriggered = [&](auto&) { told += "!"; };
    condition->Initialize();
    // 0 changes nothing, 1 is told once as progress, 2 is told as fulfilled both times but not as
    // progress, and the step back to 1 is progress again.
    for (int32_t value : {0, 1, 1, 2, 2, 1}) condition->SetCurrentValue(value);
    EXPECT_EQ(told, "p!!p");
    EXPECT_THROW(Condition(R"({"Nobody": {}})"), JsonError);
}

TEST(ContextTrigger, IsToldInWords) {
    Stage stage;
    ContextTriggersLocalizationData texts;
    texts.separatorsAggregative = {{" and "}};
    texts.separatorsPermutative = {{" or "}};
    texts.contextTriggerText = {{.trigger = "Counter", .locId = {"count to {0}"}}};
    ContextTriggersLocalizationData::Triggers conditions;
    for (int i = 0; i < 2; i++) conditions.emplace_back(Condition(R"({"Counter": {}})"))->Initialize();
    // The number in the text comes from Values and not from goal, which is 2 for both.
    conditions[1]->Values = {7};
    EXPECT_EQ(texts.GetString(conditions, MultiConditionsOption::Aggregative, 0),
              "count to 1 and count to 7");
    // There is one separator and one text, so variant 1 gives an empty string, as does a condition
    // past the end below.
    EXPECT_EQ(texts.GetString(conditions, MultiConditionsOption::Permutative, 1), "");
    EXPECT_EQ(texts.GetStringOnSpecificCondition(conditions, 1, 0), "count to 7");
    EXPECT_EQ(texts.GetStringOnSpecificCondition(conditions, 2, 0), "");
}

}  // namespace
}  // namespace keepfront
