#pragma once

namespace keepfront {

// The program from its first to its last frame. A process may run one after the other; each finds everything
// fresh.
class Program {
public:
    static void Begin();

    // What has passed since the last picture, in one frame or in several short ones, and the next picture.
    // `seconds` counts only while the clocks are held.
    static void Frame(float seconds = 0);

    // Picture after picture until somebody asks to quit: at the target rate, or with vertical sync at the
    // screen's.
    static void Run();

    static void End();
};

}  // namespace keepfront
