/*
 * Maps a share of time to a share of the way. Eased splits the easing's number into a family and a
 * direction, and In holds one curve per family, from which the other directions are made by
 * mirroring. This relies on the enum listing the directions of a family in threes, right after its
 * first value.
 */
#include "engine/animation/Easing.h"

#include "engine/core/Math.h"

namespace keepfront {

// Each family of curves as it gathers speed. The others are the same, turned round.
static float In(int family, float t, bool isHalf) {
    switch (family) {
        case 0:
            return 1 - std::cos(t * Pi / 2);
        case 1:
            return t * t;
        case 2:
            return t * t * t;
        case 3:
            return t * t * t * t;
        case 4:
            return t * t * t * t * t;
        case 5:
            // The power is still 1/1024 at 0, so the start is set by hand.
            return t <= 0 ? 0 : std::pow(2.0f, 10 * (t - 1));
        case 6:
            return 1 - std::sqrt(1 - t * t);
        case 7: {
            // Swings back below 0 first, with the smaller value until t is about 0.63.
            float swing = isHalf ? 2.5949094f : 1.70158f;
            return t * t * ((swing + 1) * t - swing);
        }
        case 8: {
            float period = isHalf ? 0.45f : 0.3f;
            return t <= 0 || t >= 1
                       ? t
                       : -std::pow(2.0f, 10 * (t - 1)) * std::sin((t - 1 - period / 4) * (2 * Pi) / period);
        }
        default: {
            float left = 1 - t;  // a ball that falls and bounces, seen backwards
            // Centres and heights of the arcs. As 7.5625 is 2.75 squared, each arc meets the next
            // at 1: the second is 0.5 / 2.75 wide on either side, which adds 0.25 to its 0.75.
            constexpr float Starts[] = {0, 1.5f, 2.25f, 2.625f}, Heights[] = {0, 0.75f, 0.9375f, 0.984375f};
            int bounce = left < 1 / 2.75f ? 0 : left < 2 / 2.75f ? 1 : left < 2.5f / 2.75f ? 2 : 3;
            left -= Starts[bounce] / 2.75f;
            return 1 - (7.5625f * left * left + Heights[bounce]);
        }
    }
}

// Starts at 0 and ends at 1 but overshoots between: 0.5 gives about 1.05.
static float Spring(float t) {
    float left = 1 - t;
    return (t + std::pow(left, 2.2f) * std::sin(t * Pi * (0.2f + 2.5f * t * t * t))) * (1 + 1.2f * left);
}

float Eased(Easing easing, float time) {
    float t = std::clamp(time, 0.0f, 1.0f);
    if (easing == Easing::Linear) return t;
    if (easing == Easing::Spring) return Spring(t);
    // An easing of value 5 has number 4: family 1, the square, and remainder 1, which mirrors it
    // to 1 - (1 - t) squared.
    int number = static_cast<int>(easing) - 1, family = number / 3;
    switch (number % 3) {
        case 0:
            return In(family, t, false);
        case 1:
            return 1 - In(family, 1 - t, false);
        default:
            // Two halves at half size, the second mirrored. With the square, 0.25 gives 0.125 and
            // 0.75 gives 0.875.
            return t < 0.5f ? In(family, 2 * t, true) / 2 : 1 - In(family, 2 - 2 * t, true) / 2;
    }
}

}  // namespace keepfront
