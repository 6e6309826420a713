#pragma once

namespace keepfront {

// What Escape does during a run: it closes what is open, puts a building back, or pauses the game.
struct BackKey {
    static void Press();
    static void OpenPauseMenu();
    // The player looks elsewhere: unless a menu is open already, the game waits for him.
    static void PauseWhenPlaying();
};

}  // namespace keepfront
