#pragma once

#include "engine/core/Time.h"

#include <algorithm>

namespace keepfront {

// The real seconds in which the player could see the last picture and press something, counted in the first
// frame after it: a slow picture gives him no more of them.
inline float PlayersDelta() {
    constexpr float Longest = 1.0f / 30;
    return std::min(Time::PictureDelta(), Longest);
}

}  // namespace keepfront
