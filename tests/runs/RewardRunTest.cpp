/*
 * Plays to the crates that follow a wave by pressing keys as a player would, and checks what
 * happens when he pauses, leaves, comes back, looks at his board or gives up there. The fixture
 * skips the lessons and begins a run, and each test then places a zone and fights on from that
 * point. The last test stands apart: it uses a scripted RunPlayer and checks the numbers in the
 * descriptions of two rewards.
 */
#include "engine/input/Input.h"
#include "engine/ui/Label.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/data/player/SkillData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/Views.h"
#include "game/rewards/SkillService.h"
#include "tests/Stage.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"
#include "tools/RunPlayer.h"

namespace keepfront {
namespace {

using Player = FingerPlayer;

struct RewardRun : testing::Test {
    Stage stage;
    GameRoundService& Round() { return Services::GameRoundService(); }

    void SetUp() override {
        StartAfterLessons();
        Player::BeginRun();
    }
    static void Pause() {
        Player::Press("WaveEndView/Pause");
        Player::WaitFor("PauseMenuView");
        Player::Wait(0.5f);
    }
};

TEST_F(RewardRun, WhoLeavesIsToldWhereHeWillComeBack) {
    // Looks the label up afresh at each call, because the pause menu is closed and opened again
    // between the two readings.
    auto told = [] { return Player::Find("PauseMenuView/Menu/WhatIsLeft")->Get<Label>()->Text(); };
    Player::PlaceZone();
    Player::WaitFor("SendWaveView");
    Player::Press("Keys/Pause");
    Player::WaitFor("PauseMenuView");
    Player::Wait(0.5f);
    EXPECT_EQ(told(), Texts::Find("UI.LeaveRunText"));
    Player::Press("PauseMenuView/Menu/Continue");
    Player::FightToTheCrates();
    Pause();
    EXPECT_EQ(told(), Texts::Find("UI.LeaveCratesText"));
}

TEST_F(RewardRun, WhoLeavesBeforeTheCratesComesBackToThem_LooksAtHisBoard_AndPlaysOnWithWhatHeTakes) {
    // Joins the texts of all labels in the row, so that one comparison shows whether the same
    // crates are offered after the return.
    auto crates = [] {
        std::string texts;
        for (const Label* label : Player::Find("Crates/Row")->GetAllInChildren<Label>(false))
            texts += label->Text() + "\n";
        return texts;
    };
    Player::PlaceZone();
    Player::FightToTheCrates();
    const std::string offered = crates();
    Pause();
    Player::Press("PauseMenuView/Menu/MainMenu");
    Player::WaitFor("TitleView");
    Player::Wait(1);
    Player::Press("Menu/Continue");
    Player::WaitFor("WaveEndView/Content/Continue");
    Player::Wait(0.5f);
    Player::Press("WaveEndView/Content/Continue");
    Player::Wait(1);
    EXPECT_EQ(crates(), offered);
    auto turn = [](const char* key) {
        Player::Press(key);
        Player::Wait(0.5f);
    };
    turn("WaveEndView/Peek");
    // The building view is opened twice and left by a different key each time, its own close key
    // first and then the peek key on its panel.
    for (const char* key : {"Head/Close", "BuildingView/Panel/Peek"}) {
        Player::PressWorld({0, 1, 0});
        Player::WaitFor("BuildingView", 2);
        turn(key);
    }
    turn("WaveEndView/Peek");
    EXPECT_FALSE(Player::Find("BuildingView"));
    turn("WaveEndView/Peek");
    turn("Threats/Key");
    EXPECT_TRUE(Player::Find("ThreatReportView"));
    turn("WaveEndView/Peek");
    EXPECT_FALSE(Player::Find("ThreatReportView"));
    // Calls the listener directly instead of pressing, so this holds even if a click should get
    // past whatever covers the board.
    ZoneManager::Instance()->onBuildingLeftClickCallback(*Round().hq);
    EXPECT_FALSE(Player::Find("BuildingView")) << "the click was for the board";
    Player::Press("Card_2/Box");
    Player::WaitFor("SendWaveView");
    Player::Wait(2);
    // Rounds count from 0, so 1 is the second round.
    EXPECT_EQ(Round().roundIndex, 1);
    EXPECT_FALSE(Player::Find("WaveEndView"));
    // The message is built only if the check fails, so front() is not called on an empty list.
    EXPECT_TRUE(stage.errors.empty()) << stage.errors.front();
}

TEST_F(RewardRun, WhoGivesUpAmongTheCratesHasLost) {
    Player::PlaceZone();
    Player::FightToTheCrates();
    Pause();
    Player::Type(static_cast<int>(Key::Escape));
    Player::Wait(0.5f);
    EXPECT_FALSE(Player::Find("PauseMenuView"));
    // Pausing again shows that Escape has closed the menu in a way that lets it open once more.
    Pause();
    Player::Press("PauseMenuView/Menu/GiveUp");
    Player::Wait(0.5f);
    Player::Press("ForfeitConfirmView/Window/Keys/Yes");
    Player::WaitFor("GameOverView");
    // The retry key takes no press in the first moments of this view, so the test waits before
    // using it.
    Player::Wait(4);
    EXPECT_FALSE(Player::Find("WaveEndView"));
    Player::Press("Keys/Retry");
    Player::WaitFor("ZoneExpansionView");
}

// What comes of it depends on the battlefronts, and on the headquarters.
TEST(Help, TellsAllThatItBringsToAnExpert) {
    Stage stage;
    RunPlayer player("GREENS", 6);
    Services::SkillService().CurrentHelpLevel = 1;
    player.WaitUntil([] { return Views::IsOpen(ViewId::SpecialRewardView); });
    auto told = [](const char* id) { return SkillData::ResourceLoad(id).skillDescriptionLocString.Text(); };
    const float health = EntityManager::Instance()->GetHQEntity()->MaxHp();
    EXPECT_EQ(told("FH04"), "You get 30 more Supply each round.");
    // The text names 40 percent of the headquarters' health in whole points: with 1000 it would
    // say 400.
    EXPECT_EQ(told("FH10"), fmt::format("The HQ has {:g} more health.", std::round(0.4f * health)));
}

}  // namespace
}  // namespace keepfront
