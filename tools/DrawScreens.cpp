// Draws the screens of the running game, from its title on, by pressing what is seen: draw-screens [FOLDER], into
// docs/pictures/ if nothing is said.

#include "engine/core/Log.h"
#include "game/boot/SceneEnum.h"
#include "tools/FingerPlayer.h"
#include "tools/PictureStudio.h"

#include <cstdio>

using namespace keepfront;
using Player = FingerPlayer;

int main(int count, char** arguments) try {
    PictureStudio studio(count, arguments);
    LoadScene(SceneEnum::Boot);
    Player::WaitFor("TitleView");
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
} catch (const std::exception& error) {
    std::fprintf(stderr, "draw-screens: %s\n", error.what());
    return 1;
}
