// Draws the screens of the running game, from its title on, by pressing what is seen: draw-screens [FOLDER
// [LANGUAGE [WIDTH HEIGHT]]], into build/pictures/ if nothing is said.

#include "engine/input/Input.h"
#include "game/boot/SceneEnum.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "tools/FingerPlayer.h"
#include "tools/PictureStudio.h"

#include <cstdio>

using namespace keepfront;
using Player = FingerPlayer;

// The first start gives lessons. Whoever has seen enough of them skips the rest.
static void DrawLesson(PictureStudio& studio) {
    LoadScene(SceneEnum::Boot);
    // Goes through the lessons until the hand shows: every half second the pane at the right is
    // closed if it is there, and otherwise the lesson just runs on.
    while (!Player::Find("FtueWave1StepHQView/Hand")) {
        if (Player::Find("FtueWave1StepHQView/Right/Close")) Player::Press("FtueWave1StepHQView/Right/Close");
        Player::Wait(0.5f);
    }
    Player::Wait(0.5f);
    Player::Press("BPCB01");
    Player::Wait(2.5f);
    studio.Draw("screen-lesson.png");
    // The way out of the lessons leads through the pause menu; main then waits for the title.
    Player::Press("Keys/Pause");
    Player::WaitFor("PauseMenuView");
    Player::Wait(0.5f);
    Player::Press("PauseMenuView/Menu/SkipLessons");
}

// Each step starts from the screen that the one before has left, so none can be moved or dropped
// alone. The handler belongs to the whole function: the studio is already destroyed when the
// message is printed.
int main(int count, char** arguments) try {
    PictureStudio studio(count, arguments);
    DrawLesson(studio);
    Player::WaitFor("TitleView");
    // WaitFor ends once the view is there, which may be before it has come to rest. Hence the
    // further wait before a picture.
    Player::Wait(1);
    studio.Draw("screen-title.png");
    Player::Press("Menu/NewGame");
    Player::WaitFor("CharacterSelectionView");
    Player::Wait(0.5f);
    studio.Draw("screen-selection.png");
    Player::Press("Navigation/Start/Key");
    Player::WaitFor("ZoneExpansionView");
    Player::Wait(2);
    studio.Draw("screen-zone.png");
    Player::PlaceZone();
    Player::WaitFor("SendWaveView");
    Player::Wait(2);
    studio.Draw("screen-hud.png");
    Player::Press("Threats/Key");
    Player::Wait(0.5f);
    Player::Press("Threats.FirstTide/Foes/F03");
    Player::Wait(0.5f);
    studio.Draw("screen-threats.png");
    // The same key that opened the threats closes them again.
    Player::Press("Threats/Key");
    Player::Wait(0.5f);
    Player::Press("Keys/Pause");
    Player::WaitFor("PauseMenuView");
    Player::Wait(0.5f);
    Player::Press("PauseMenuView/Menu/Settings");
    Player::Wait(0.5f);
    studio.Draw("screen-settings.png");
    // The settings were opened from the pause menu, so they are closed first and the game goes on
    // after that.
    Player::Press("SettingsView/Window/Close");
    Player::Wait(0.5f);
    Player::Press("PauseMenuView/Menu/Continue");
    Player::Wait(0.5f);
    Player::Press("BPCB01");
    Player::Wait(1);
    studio.Draw("screen-placing.png");
    Player::Press("Keep/Confirm");
    Player::Wait(1);
    // The last building in the list is taken for the one just confirmed, and pressing its place on
    // the board opens its view.
    Player::PressWorld(EntityManager::Instance()->GetListOfAllBuildings().back()->GetTransform().Position());
    Player::WaitFor("BuildingView");
    Player::Wait(1);
    Player::Press("Upgrades/1A");
    Player::Wait(0.5f);
    studio.Draw("screen-building.png");
    Player::Press("Head/Close");
    Player::Wait(0.5f);
    Player::Press("SendWaveView/Send");
    // A whole wave has to be fought to its end first, so this wait gets a limit of its own.
    Player::WaitFor("WaveEndView/Content/Continue", 240);
    Player::Wait(2);
    studio.Draw("screen-recap.png");
    Player::Press("WaveEndView/Content/Continue");
    Player::Wait(3);
    studio.Draw("screen-reward.png");
    Player::Press("Card_2/Box");
    Player::WaitFor("SendWaveView");
    Player::Wait(0.5f);
    Player::Press("PersistentGameHUDView/Keys/Pause");
    Player::Wait(0.5f);
    Player::Press("PauseMenuView/Menu/GiveUp");
    Player::WaitFor("ForfeitConfirmView");
    Player::Wait(0.5f);
    Player::Press("ForfeitConfirmView/Window/Keys/Yes");
    GameplayUnlockMessages::WaveEnded("F1H01", 7);  // as if he had come that far
    Player::WaitFor("GameOverView");
    Player::Wait(1);
    studio.Draw("screen-gameover.png");
    Player::WaitFor("FeatureUnlockPopupView");
    Player::Wait(0.5f);
    // The first popup is closed undrawn, and the picture shows what comes after it.
    Player::Press("Stage/Close");
    Player::Wait(0.5f);
    studio.Draw("screen-unlock.png");
    // Closes however many are left, before the achievement's popup is awaited.
    while (Player::Find("Stage/Close")) {
        Player::Press("Stage/Close");
        Player::Wait(0.5f);
    }
    Player::WaitFor("AchievementUnlockPopup/Box");
    Player::Wait(0.5f);
    studio.Draw("screen-achievement.png");
} catch (const std::exception& error) {
    std::fprintf(stderr, "draw-screens: %s\n", error.what());
    return 1;
}
