#pragma once

namespace keepfront {

// What Escape does during a run: it closes what is open, puts a building back, or pauses the game.
struct BackKey {
    static void Press();
    static void OpenPauseMenu();
    // While the player looks elsewhere: the game waits for him as soon as it can, unless it does already.
    static void PauseWhenPlaying();
};

}  // namespace keepfront
