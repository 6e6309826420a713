#include "game/boot/SceneEnum.h"
#include "tests/Stage.h"
#include "tools/FingerPlayer.h"

namespace keepfront {
namespace {

using Player = FingerPlayer;

TEST(ScreenRun, GoesFromTheTitleToTheBoardAndOnAgainAfterTheProgramWasClosed) {
    Stage stage;
    LoadScene(SceneEnum::Boot);
    Player::BeginRun();
    Player::PlaceZone();
    Player::WaitFor("SendWaveView");
    Player::Wait(2);

    stage.Restart();
    LoadScene(SceneEnum::Boot);
    Player::WaitFor("Menu/Continue");
    Player::Wait(1);
    Player::Press("Menu/Continue");
    Player::WaitFor("SendWaveView");
    Player::Wait(2);
    EXPECT_FALSE(Player::Find("LoadingView")) << "the curtain has risen";
    Player::Press("Keys/Pause");
    Player::WaitFor("PauseMenuView");
    Player::Wait(0.5f);
    Player::Press("PauseMenuView/Menu/MainMenu");
    Player::WaitFor("TitleView");
    Player::Wait(1);
    Player::Press("Menu/Continue");
    Player::WaitFor("SendWaveView");
}

}  // namespace
}  // namespace keepfront
