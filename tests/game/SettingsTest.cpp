/*
 * Tests what is remembered about heroes between sessions: the level reached, the expert score and
 * the mark of a new hero. Values go from SettingsDataService into the save, with a second copy in
 * the preferences, and come back together when the stage is reopened.
 */
#include "engine/core/Preferences.h"
#include "game/Services.h"
#include "game/meta/ExtendedLogSaveDataService.h"
#include "game/meta/SettingsDataService.h"
#include "game/rewards/SkillService.h"
#include "tests/game/BoardStage.h"

namespace keepfront {
namespace {

// Asks for the service at each call, so the tests can go on using it after the stage has been
// reopened.
static SettingsDataService& Settings() { return Services::SettingsDataService(); }
static HeroSavedData& Hero(const std::string& id) {
    return Settings().SettingsSaveData().HeroSavedDataList[id];
}

TEST(Settings, RaiseTheLevelsOfOldFilesOnce) {
    BoardStage stage;
    SettingsSaveComponent old;
    old.LoadFromJSON(R"({"Version": 1, "HeroSavedDataList": {"F1H01": {"MaxLevelAchieved": 0},
                         "F1H02": {"MaxLevelAchieved": 3}}})",
                     true, nullptr);
    // A hero at 0 stays there and 3 is raised to 4. The text has no cameraPanSpeed, which
    // therefore comes out as 50.
    EXPECT_EQ(old.SaveData().HeroSavedDataList["F1H01"].MaxLevelAchieved, 0);
    EXPECT_EQ(old.SaveData().HeroSavedDataList["F1H02"].MaxLevelAchieved, 4);
    EXPECT_EQ(old.SaveData().cameraPanSpeed, 50);
}

TEST(Settings, KeepWhatEachHeroHasReached) {
    BoardStage stage;
    Services::SkillService().ExpertScore = 120;
    Settings().UpdateHeroMaxLevelAchieved("F1H01", 4);
    // A lower level must not replace the 4 reached before.
    Settings().UpdateHeroMaxLevelAchieved("F1H01", 2);
    Settings().UpdateHeroMaxLevelAchieved("F2H01", 5);
    EXPECT_EQ(Hero("F1H01").MaxLevelAchieved, 4);
    EXPECT_EQ(Settings().GetCountDifficultyCompletedForFaction("", 4), 2);
    EXPECT_EQ(Settings().GetCountDifficultyCompletedForFaction("Faction1", 4), 1);
    Settings().CrossValidateBadges();
    EXPECT_EQ(Hero("F1H01").MaxExpertScore, 0);
    EXPECT_EQ(Settings().GetHighestExpertScore(), 120);
    Settings().AddUnlockedHero("F1H01");
    EXPECT_TRUE(Hero("F1H01").IsNew) << "also with a record";

    // The preferences bring back what a lost file held, and lower nothing.
    Settings().WritePlayerPrefsBackup();
    // The backup holds 4 and 5 by now. The removed hero has to come back with 4, while the 6 in
    // the save has to win over the 5.
    Settings().SettingsSaveData().HeroSavedDataList.Remove("F1H01");
    Hero("F2H01").MaxLevelAchieved = 6;
    Settings().Save();
    stage.Run(2);
    stage.Reopen();
    EXPECT_EQ(Hero("F1H01").MaxLevelAchieved, 4);
    EXPECT_TRUE(Hero("F1H01").IsNew);
    EXPECT_EQ(Hero("F2H01").MaxLevelAchieved, 6);
    // The backup above was written while the mark was set, and must not set it again on a hero
    // that the save still knows.
    Hero("F1H01").IsNew = false;  // looked at
    Settings().Save();
    stage.Run(2);
    stage.Reopen();
    EXPECT_FALSE(Hero("F1H01").IsNew);
    EXPECT_EQ(Services::ExtendedLogSaveDataService().ExtendedLogSaveData().RoundsLogEntry.size(), 0u);
}

}  // namespace
}  // namespace keepfront
