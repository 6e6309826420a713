#pragma once

#include "engine/core/Time.h"

#include <algorithm>

namespace keepfront {

// Of this frame, the real seconds in which the player could see and press something: a slow frame gives him
// no more of them.
inline float PlayersDelta() {
    constexpr float LongestFrame = 1.0f / 30;
    return std::min(Time::RealDelta(), LongestFrame);
}

// Whoever presses a place again within so many of them still means the key that was there.
constexpr float SecondPress = 0.6f;

}  // namespace keepfront
