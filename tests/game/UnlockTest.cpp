/*
 * Sends game messages to unlock conditions and compares the progress they record, first on bare
 * records and then through the unlock service with its save. A message raises the progress of the
 * conditions that follow it. An entity whose conditions are met counts as unlocked once the
 * service has displayed it or cleaned it up unshown. The service, the save and the counting switch
 * are shared static state, so tests keep progress before they reopen the stage and put the switch
 * back after use.
 */
#include "game/data/fighters/BuildingData.h"
#include "game/data/signals/AnalyticsEventType.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/meta/unlockables/UnlockablesSaveComponent.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "tests/game/BoardStage.h"

namespace keepfront {
namespace {

using Tell = GameplayUnlockMessages;
using Progress = GameplayUnlockEvent;
using Kind = GameplayUnlockCondition;

// One row of the table: the messages in happens must bring a new record that follows condition to
// exactly progress.
struct CountingCase {
    const char* name;
    UnlockableConditionData condition;
    std::function<void()> happens;
    float progress;
};

// Filters such as building, hero or currency keep their defaults here; a case that needs one sets
// it on the returned copy.
static UnlockableConditionData Condition(Progress event, Kind kind, float target) {
    return {.unlockEvent = event, .unlockCondition = kind, .targetValue = target};
}

TEST(UnlockCondition, CountsWhatItsMessagesTell) {
    Stage stage;
    auto towers = Condition(Progress::OnBuildingPlaced, Kind::BuildingType, 3);
    towers.buildingType = "CB01";
    // Copied after the building type is set, so both cases ask for CB01 and differ in the event
    // alone.
    auto standing = towers;
    standing.unlockEvent = Progress::OnExpeditionEnd;
    auto spent = Condition(Progress::OnCurrencySpent, Kind::CurrencyType, 1000);
    spent.currencyType = "Any";
    auto income = Condition(Progress::OnProductionGained, Kind::Production, 100);
    income.currencyType = "Supply";
    auto earned = income;
    earned.unlockEvent = Progress::OnCurrencyGained;
    auto hero = Condition(Progress::OnExpeditionWin, Kind::Hero, 1);
    hero.hero = "F1H01";
    auto any = Condition(Progress::OnEnemyDestroyed, Kind::EnemyType, 2);
    any.enemyType = "Any";

    const CountingCase cases[] = {
        {"a placement is taken back", towers,
         [] {
             // Two CB01 count, CB02 does not match, and the cancellation takes one back: 2 - 1 =
             // 1.
             for (auto* tower : {"CB01", "CB02", "CB01"}) Tell::BuildingPlaced(tower);
             Tell::BuildingCancelled("CB01");
         },
         1},
        {"all that stand at the end", standing,
         [] {
             // Names must match exactly: CB01R and HQ01 are passed over, and the four CB01 are cut
             // to the target of 3.
             Tell::ExpeditionEnded({"HQ01", "CB01", "CB01", "CB01R", "CB01", "CB01"});
         },
         3},
        {"money of any kind", spent,
         [] {
             // Spending arrives as a negative change: 30 + 12 = 42 over both currencies, while the
             // gain of 500 counts for nothing.
             Tell::CurrencyChanged(CurrencyType::Tech, -30);
             Tell::CurrencyChanged(CurrencyType::Supply, -12);
             Tell::CurrencyChanged(CurrencyType::Supply, 500);
         },
         42},
        {"the income as it is now", income,
         [] {
             // The second message replaces the first instead of adding to it, so the result is 12
             // and not 42.
             Tell::IncomeChanged(CurrencyType::Supply, 30);
             Tell::IncomeChanged(CurrencyType::Supply, 12);
         },
         12},
        {"all income", earned,
         [] {
             // Payments add up, 30 + 12 = 42; the one in Tech fails the Supply filter.
             Tell::IncomePaid(CurrencyType::Supply, 30);
             Tell::IncomePaid(CurrencyType::Supply, 12);
             Tell::IncomePaid(CurrencyType::Tech, 1);
         },
         42},
        {"another difficulty", Condition(Progress::OnExpeditionWin, Kind::DifficultyLevel, 2),
         [] { Tell::ExpeditionWon("F1H01", 4); }, 0},
        {"a difficulty's value, not its level",
         Condition(Progress::OnExpeditionWin, Kind::DifficultyLevel, 2),
         [] { Tell::ExpeditionWon("F1H01", 3); }, 2},
        {"a win counts once", Condition(Progress::OnExpeditionWin, Kind::None, 9),
         [] { Tell::ExpeditionWon("F1H01", 3); }, 1},
        {"a win with a hero", hero, [] { Tell::ExpeditionWon("F1H01", 1); }, 1},
        {"the farthest wave of all runs", Condition(Progress::OnWaveEnd, Kind::Wave, 8),
         [] {
             // Rounds are told from zero, so round 4 is the fifth wave. The closing 0 stands for a
             // new run and must not lower the 5.
             for (int round : {0, 1, 2, 3, 4, 0}) Tell::WaveEnded("F1H01", round);
         },
         5},
        {"nothing beyond the target", any,
         [] {
             // Five kills against a target of 2 leave the progress at 2.
             for (int i = 0; i < 5; i++) Tell::EnemyDestroyed("F01");
         },
         2},
        {"one doctrine, one step", Condition(Progress::OnDoctrineGained, Kind::DoctrinesOwned, 9),
         [] { Tell::DoctrineGained("D1_01"); }, 1},
        {"health given back", Condition(Progress::OnHQRepaired, Kind::RepairedAmount, 100),
         [] { Tell::HQRepaired(12.5f); }, 12.5f},
    };
    // Every row gets a new record, so no progress carries over. It has to follow its condition
    // before the messages are sent.
    for (const CountingCase& one : cases) {
        UnlockConditionSaveData condition;
        condition.Follow(one.condition);
        one.happens();
        EXPECT_EQ(condition.Progression, one.progress) << one.name;

        condition.Progression = 0;
        // The switch is one function shared by the records. With it off, the same messages must
        // leave the progress at the 0 set above.
        UnlockConditionSaveData::IsCounting() = [] { return false; };
        one.happens();
        EXPECT_EQ(condition.Progression, 0) << one.name << ", while nothing counts";
        // Without this the remaining rows, and whatever runs later in the same process, would
        // count nothing.
        UnlockConditionSaveData::IsCounting() = [] { return true; };
    }
}

// Collects what the service displays in shown and which heroes are reported to analytics in
// journal, so tests can check both the content and the number of announcements.
struct Unlocks : testing::Test, IMessageObserver {
    BoardStage stage;
    std::vector<std::string> shown, journal;

    Unlocks() { Listen(); }
    static UnlockablesService& Service() { return ServiceHub::GetService<UnlockablesService>(); }
    static UnlockablesSaveData& Save() {
        return SaveSystem::GetComponent<UnlockablesSaveComponent>()->SaveData();
    }
    // Gives the first condition alone, so it suits entities where one condition matters. The
    // entity must be among the locked ones and have a condition, since begin() of an empty
    // container can't be dereferenced.
    static UnlockConditionSaveData& ConditionOf(const std::string& key) {
        return *Save().LockedEntities.At(key).UnlockableConditionsSD.begin()->second;
    }

    void Listen() {
        Service().OnDisplayFeatures += [this](auto& features) {
            for (auto& feature : features) shown.push_back(feature.key);
        };
        MessageRelay::Register<AnalyticsEventType>(this);
    }
    // Other analytics events are dropped, which is why a displayed building appears in shown but
    // not in journal.
    void HandleMessage(const Message&, const std::vector<Boxed>& data) override {
        auto [name, hero] = AnalyticsMessages::Read(data);
        if (name == AnalyticsEventNames::HERO_UNLOCKED) journal.push_back(hero);
    }
    // Subscribes after the stage has reopened, so that the handlers sit on the service in use from
    // then on. The two lists are not cleared and therefore span both sessions.
    void Reopen() {
        stage.Reopen();
        Listen();
    }
};

TEST_F(Unlocks, AreShownOnceAndStay) {
    EXPECT_FALSE(Service().IsHeroUnlocked("F2H01"));
    EXPECT_TRUE(Service().IsHeroUnlocked("F1H01"));
    Tell::WaveEnded("F1H01", 7);
    EXPECT_FALSE(Service().IsHeroUnlocked("F2H01")) << "nobody has told the player";

    // With false the building is displayed and the hero held back; the first call with true adds
    // the hero, and the second adds nothing.
    Service().DisplayUnlockedFeatures(false);
    EXPECT_THAT(shown, testing::ElementsAre("CB11"));
    Service().DisplayUnlockedFeatures(true);
    Service().DisplayUnlockedFeatures(true);
    EXPECT_THAT(shown, testing::ElementsAre("CB11", "F2H01"));

    Service().KeepProgress();  // with the run
    Reopen();
    EXPECT_TRUE(Service().IsHeroUnlocked("F2H01"));
    EXPECT_TRUE(Service().IsBuildingUnlocked("CB11"));
    Service().DisplayUnlockedFeatures(true);
    // Still the two entries from before reopening, so nothing was announced a second time.
    EXPECT_EQ(shown.size(), 2u);
    EXPECT_THAT(journal, testing::ElementsAre("F2H01"));
}

TEST_F(Unlocks, NeedAllConditions) {
    // One of two required wins: the hero stays locked until F1H02 has won as well.
    Tell::ExpeditionWon("F1H01", 1);
    Service().DisplayUnlockedFeatures(true);
    EXPECT_FALSE(Service().IsHeroUnlocked("F1H10"));
    Tell::ExpeditionWon("F1H02", 1);
    // Opens what has been earned without announcing it, so the hero is unlocked although shown
    // never receives the key.
    Service().CleanUnshownedUnlockedFeatures();
    EXPECT_TRUE(Service().IsHeroUnlocked("F1H10"));
    EXPECT_EQ(std::ranges::count(shown, "F1H10"), 0);
}

TEST_F(Unlocks, FollowTheDesigner) {
    // Saved as 14 of 15 while the game data asks for 25. A raised target discards the progress, so
    // 0 is expected after reopening.
    ConditionOf("F1H04").Progression = 14;
    ConditionOf("F1H04").TargetValue = 15;
    // Saved as 4 of 6. The data asks for no more than 4, so here the progress is kept and
    // suffices.
    ConditionOf("CB03AdvUpg").Progression = 4;
    ConditionOf("CB03AdvUpg").TargetValue = 6;
    ConditionOf("F1H05").Progression = 9;
    // The game data has no such lock, so the entry has to disappear on reopening.
    Save().LockedEntities["CB01"].UnlockableConditionsSD["Gone"] =
        std::make_unique<UnlockConditionSaveData>();
    Service().KeepProgress();
    Reopen();
    EXPECT_EQ(ConditionOf("F1H04").Progression, 0) << "it was on the way to less";
    EXPECT_EQ(ConditionOf("F1H04").TargetValue, 25);
    EXPECT_EQ(ConditionOf("F1H05").Progression, 9);
    EXPECT_FALSE(Save().LockedEntities.Contains("CB01"));
    Service().DisplayUnlockedFeatures(false);
    EXPECT_TRUE(Service().IsBuildingAdvanceUpgradeUnlocked("CB03")) << "what was done towards more is enough";
}

TEST_F(Unlocks, StayWhateverAnotherVersionAsksFor) {
    const std::string upgrades = "CB03" + std::string(BuildingData::ADVANCE_UPGRADE_SUFFIX);
    // If the upgrade were open from the start, the last check would prove nothing, so the test
    // stops here in that case.
    ASSERT_FALSE(Service().IsBuildingAdvanceUpgradeUnlocked("CB03"));
    // The record is saved as displayed and met by its own target of 3. That must keep it open
    // after reopening, whatever target the data gives.
    Save().LockedEntities[upgrades].AlreadyDisplayed = true;
    for (auto& [id, condition] : Save().LockedEntities[upgrades].UnlockableConditionsSD)
        condition->Progression = condition->TargetValue = 3;  // as it was when he got them
    Service().KeepProgress();
    Reopen();
    EXPECT_TRUE(Service().IsBuildingAdvanceUpgradeUnlocked("CB03"));
}

TEST_F(Unlocks, ComeBackFromTheBackup) {
    ConditionOf("F1H04").Progression = 12;  // for good
    ConditionOf("F1H08").Progression = 30;  // within one expedition
    Service().UnlockDifficultyLevel(3);
    Tell::WaveEnded("F1H01", 7);
    Service().DisplayUnlockedFeatures(true);
    Service().KeepProgress();
    Service().WritePlayerPrefsBackup();
    // From here on the list holds just what is announced after the restoration; the last check
    // relies on it being empty.
    shown.clear();

    // Pending writes are finished and saving is switched off before the folder is removed, so that
    // the reopened stage finds the backup and no save.
    SaveSystem::Flush();
    SaveSystem::DisableSave();
    std::filesystem::remove_all(SaveSystem::SavePath());
    Reopen();
    EXPECT_EQ(ConditionOf("F1H04").Progression, 12);
    // Progress that must be made within one expedition starts again at 0, unlike the 12 above.
    EXPECT_EQ(ConditionOf("F1H08").Progression, 0);
    EXPECT_EQ(Service().MaxDifficultyUnlocked(), 3);
    EXPECT_TRUE(Service().IsHeroUnlocked("F2H01"));
    // One more placement lifts 12 to 13, which shows that the restored record is connected to the
    // messages.
    Tell::BuildingPlaced("CB08");
    EXPECT_EQ(ConditionOf("F1H04").Progression, 13) << "the backup's own records have stopped listening";
    Service().DisplayUnlockedFeatures(true);
    EXPECT_TRUE(shown.empty());
}

TEST_F(Unlocks, BeginAnewWithEachExpeditionWhereTheyMust) {
    // The same 39 placements feed both conditions below: the one bound to a single expedition
    // falls back to 0, the other keeps its 39.
    for (int i = 0; i < 39; i++) Tell::BuildingPlaced("CB01");
    Service().ResetByExpeditionConditionsProgress();
    EXPECT_EQ(ConditionOf("F1H08").Progression, 0);
    EXPECT_EQ(ConditionOf("CB01R").Progression, 39);
}

// Whatever designers lock, some message opens it.
TEST_F(Unlocks, CanAllBeReached) {
    for (auto& [key, entity] : Save().LockedEntities) {
        for (auto& [id, condition] : entity.UnlockableConditionsSD) {
            EXPECT_GT(condition->TargetValue, 0) << id;
            // Any is a wildcard in conditions and not the name of a thing, so an arbitrary name is
            // sent in its place.
            auto wanted = [](const std::string& name) { return name == "Any" ? std::string("X") : name; };
            // The bound ends the loop for a condition that no message can meet; the entity then
            // fails the check below.
            for (int i = 0; i < 3000 && !condition->IsMet(); i++) {
                // The round grows with i, so a wave condition is met as soon as i + 1 reaches its
                // target.
                Tell::WaveEnded(condition->Hero, i);
                if (!condition->Hero.empty() || condition->UnlockEvent == Progress::OnExpeditionWin)
                    Tell::ExpeditionWon(condition->Hero, 1 + i % 6);
                if (!condition->BuildingType.empty()) Tell::BuildingPlaced(wanted(condition->BuildingType));
                if (!condition->EnemyType.empty()) Tell::EnemyDestroyed(wanted(condition->EnemyType));
                if (!condition->NeutralType.empty())
                    Tell::NeutralBuildingDiscovered(wanted(condition->NeutralType));
                if (auto currency = ValueOf<CurrencyType>(condition->CurrencyType))
                    Tell::CurrencyChanged(*currency, -1);
                if (condition->UnlockEvent == Progress::OnDoctrineGained) Tell::DoctrineGained("D1_01");
                if (condition->UnlockEvent == Progress::OnHQRepaired) Tell::HQRepaired(1);
                if (condition->UnlockEvent == Progress::OnReroll) Tell::ZoneRerolled();
            }
        }
        // Checked after the inner loop because an entity opens only when all its conditions are
        // met.
        EXPECT_TRUE(entity.IsUnlocked(key)) << key;
    }
}

}  // namespace
}  // namespace keepfront
