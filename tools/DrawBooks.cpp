// Draws the title, the codex, the high scores and the achievements of somebody who has played for long, by
// pressing what is seen: draw-books [FOLDER], into build/pictures/ if nothing is said.

#include "tools/FingerPlayer.h"
#include "tools/PictureStudio.h"
#include "tools/SampleCareer.h"

#include <cstdio>

using namespace keepfront;
using Player = FingerPlayer;

int main(int count, char** arguments) try {
    PictureStudio studio(count, arguments);
    BeginCareer(0.64f);
    studio.Draw("screen-title-later.png");
    Player::Press("Rest/Codex");
    Player::WaitFor("CodexView");
    Player::Press("Items/Foes/Head");
    Player::Wait(0.5f);
    studio.Draw("screen-codex.png");
    Player::Press("CodexView/Book/Close");
    Player::Press("Rest/HighScores");
    Player::WaitFor("HighscoreView");
    Player::Wait(0.5f);
    studio.Draw("screen-highscores.png");
    Player::Press("HighscoreView/Book/Close");
    Player::Press("Rest/Achievements");
    Player::WaitFor("AchievementsView");
    Player::Wait(0.5f);
    studio.Draw("screen-achievements.png");
} catch (const std::exception& error) {
    std::fprintf(stderr, "draw-books: %s\n", error.what());
    return 1;
}
