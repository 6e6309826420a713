#pragma once

namespace keepfront {

// What makes the mixer heard. Chosen once, at start-up, like the window; without it the program's clock lets
// the same sounds pass in silence.
class AudioDevice {
public:
    // Stays silent, and says so in the log, when no device can be had.
    static void Open();

    // Once a frame.
    static void Update();
};

}  // namespace keepfront
