#pragma once

#include "engine/core/DateTime.h"

namespace keepfront {

// The program's clocks. They run with the world, or stand still until a test moves them.
class Time {
public:
    // Of this frame, in seconds: game time, which the scale stretches, and real time.
    static float Delta();
    static float RealDelta();

    // Since the program began. They change only from frame to frame.
    static double Now();
    static double RealNow();
    static int64_t Frame();

    static float Scale();
    static void SetScale(float scale);

    static DateTime Utc();
    static DateTime Local();

    // Seconds that go on within a frame: for work that stops when its budget is used up.
    static double Stopwatch();

    // Begins the next frame: with the real time gone since the last, or with `seconds` while the clocks are
    // held.
    static void Advance(float seconds);

    // Holds all clocks: they move only by Advance, from this moment on.
    static void Hold(DateTime utc = DateTime::Of(2026, 1, 1, 12));
    static bool IsHeld();

    // The longest step of game time in one frame, however late the frame comes.
    static constexpr float LongestDelta = 1.0f / 3;
    static constexpr float FixedStep = 0.02f;
};

}  // namespace keepfront
