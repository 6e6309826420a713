#include "engine/input/Input.h"
#include "game/Services.h"
#include "game/flow/GameRoundService.h"
#include "tests/Stage.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"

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

TEST_F(RewardRun, WhoLeavesBeforeTheCratesComesBackToThem_LooksAtHisBoard_AndPlaysOnWithWhatHeTakes) {
    Player::PlaceZone();
    Player::FightToTheCrates();
    Pause();
    Player::Press("PauseMenuView/Menu/MainMenu");
    Player::WaitFor("TitleView");
    Player::Wait(1);
    Player::Press("Menu/Continue");
    Player::FightToTheCrates();
    Player::Press("WaveEndView/Peek");
    Player::Wait(0.5f);
    Player::PressWorld({0, 1, 0});
    Player::WaitFor("BuildingView", 2);
    Player::Press("WaveEndView/Peek");
    Player::Wait(0.5f);
    EXPECT_FALSE(Player::Find("BuildingView"));
    Player::Press("Card_2/Box");
    Player::WaitFor("SendWaveView");
    Player::Wait(2);
    EXPECT_EQ(Round().roundIndex, 1);
    EXPECT_FALSE(Player::Find("WaveEndView"));
    EXPECT_TRUE(stage.errors.empty()) << stage.errors.front();
}

TEST_F(RewardRun, WhoGivesUpAmongTheCratesHasLost) {
    Player::PlaceZone();
    Player::FightToTheCrates();
    Pause();
    Player::Type(static_cast<int>(Key::Escape));
    Player::Wait(0.5f);
    EXPECT_FALSE(Player::Find("PauseMenuView"));
    Pause();
    Player::Press("PauseMenuView/Menu/GiveUp");
    Player::Wait(0.5f);
    Player::Press("ForfeitConfirmView/Window/Keys/Yes");
    Player::WaitFor("GameOverView");
    Player::Wait(4);
    EXPECT_FALSE(Player::Find("WaveEndView"));
    Player::Press("Keys/Retry");
    Player::WaitFor("ZoneExpansionView");
}

}  // namespace
}  // namespace keepfront
