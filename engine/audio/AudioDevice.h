#pragma once

namespace keepfront {

// What makes the mixer heard. Asked for once, at start-up, like the window; while there is none the program's
// clock lets the same sounds pass in silence.
class AudioDevice {
public:
    // Waits for nothing. Stays silent, and says so in the log, until a device can be had.
    static void Open();

    // Once a frame.
    static void Update();
};

}  // namespace keepfront
