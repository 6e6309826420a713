#pragma once

#include "engine/core/DateTime.h"

namespace keepfront {

// The program's clocks. They run with the world, or stand still until a test moves them.
//
// The world goes on frame by frame, and no frame is long, so that a slow machine fights the same fight. What
// it takes to draw a picture is played in several frames before the next one.
class Time {
public:
    // Of this frame, in seconds: game time, which the scale stretches, and real time.
    static float Delta();
    static float RealDelta();

    // Since the program began. They change only from frame to frame.
    static double Now();
    static double RealNow();
    static int64_t Frame();

    // The real seconds since the last picture, in the first frame after it; none in the others.
    static float PictureDelta();
    static int64_t Picture();  // the one that comes next

    static float Scale();
    static void SetScale(float scale);

    static DateTime Utc();
    static DateTime Local();

    // Seconds that go on within a frame: for work that stops when its budget is used up.
    static double Stopwatch();

    // Begins the first frame after a picture: with the real time gone since the last, or with `seconds` while
    // the clocks are held.
    static void Advance(float seconds);
    // Whether there is more to play before the next picture; begins the next frame of it.
    static bool IsBehind();
    static void GoOn();
    // The rest waits until after the picture: something has changed that the player is to see first.
    static void PictureFirst();

    // Holds all clocks: they move only by Advance, from this moment on.
    static void Hold(DateTime utc = DateTime::Of(2026, 1, 1, 12));
    static bool IsHeld();

    static constexpr float LongestFrame = 0.06f;  // in game time
    // The longest real time that is played before a picture, however late it comes.
    static constexpr float LongestDelta = 0.3f;
    static constexpr float FixedStep = 0.02f;
};

}  // namespace keepfront
