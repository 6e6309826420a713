/*
 * Opens three screens in turn, the title, the character selection and the pause menu, and on each
 * presses a key that asks a question together with one that leaves. Afterwards no dialog may be
 * left on top. The steps build on each other, since each screen is reached from the one before.
 */
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "tests/Stage.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"
#include "tools/RunPlayer.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

using Player = FingerPlayer;

// By mouse and by keyboard, the player presses two keys in one picture: the first one asks, the second one
// leaves.
TEST(Question, GoesWithTheScreenThatHasAsked) {
    Stage stage;
    StartAfterLessons();
    RunPlayer::SetGameId("GREENS");
    const auto press = [](const char* asks, const char* leaves) {
        Input::TellMouse(Player::MiddleOf(*Player::Find(asks)));
        Input::TellMouseButton(0, true);
        Player::Wait(0.1f);
        // Selected while the mouse button is still down, so that the release and Return follow
        // each other with no wait between them.
        EventSystem::SetSelected(Player::Find(leaves));
        Input::TellMouseButton(0, false);
        Player::Type(static_cast<int>(Key::Return));
        const BaseView* question = ViewManager::Instance().TopDialog();
        EXPECT_FALSE(question) << question->GetObject().name << " stays behind";
    };
    Player::WaitFor("TitleView");
    Player::Wait(1);
    press("Rest/Settings", "Menu/NewGame");

    Player::WaitFor("CharacterSelectionView");
    Player::Wait(1);
    ProgressSaveData& saved = ProgressSaveComponent::Run();
    // A hero and a round make the save look like a run under way; the hero is cleared again before
    // BeginRun.
    saved.HeroType = "F1H01";
    saved.RoundIndex = 3;
    press("Navigation/Start/Key", "Footer/Back");
    saved.HeroType.clear();

    Player::BeginRun();
    Player::PlaceZone();
    Player::WaitFor("SendWaveView/Send");
    Player::Wait(2);
    Player::Press("SendWaveView/Send");
    Player::Wait(1);
    Player::Type(static_cast<int>(Key::Escape));
    Player::Wait(1);
    press("Menu/GiveUp", "Menu/Continue");
    EXPECT_FALSE(Player::Find("PauseMenuView"));
}

}  // namespace keepfront
