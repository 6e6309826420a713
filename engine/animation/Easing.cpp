#include "engine/animation/Easing.h"

#include "engine/core/Math.h"

namespace keepfront {

// Each family of curves as it gathers speed. The others are the same, turned round.
static float In(int family, float t) {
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
            return t <= 0 ? 0 : std::pow(2.0f, 10 * (t - 1));
        case 5:
            return 1 - std::sqrt(1 - t * t);
        case 6:
            return t * t * (2.70158f * t - 1.70158f);
        case 7:
            return t <= 0 || t >= 1
                       ? t
                       : -std::pow(2.0f, 10 * (t - 1)) * std::sin((t - 1.075f) * (2 * Pi) / 0.3f);
        default: {
            float left = 1 - t;  // a ball that falls and bounces, seen backwards
            constexpr float starts[] = {0, 1.5f, 2.25f, 2.625f}, heights[] = {0, 0.75f, 0.9375f, 0.984375f};
            int bounce = left < 1 / 2.75f ? 0 : left < 2 / 2.75f ? 1 : left < 2.5f / 2.75f ? 2 : 3;
            left -= starts[bounce] / 2.75f;
            return 1 - (7.5625f * left * left + heights[bounce]);
        }
    }
}

float Eased(Easing easing, float time) {
    float t = std::clamp(time, 0.0f, 1.0f);
    if (easing == Easing::Linear) return t;
    int number = static_cast<int>(easing) - 1, family = number / 3;
    switch (number % 3) {
        case 0:
            return In(family, t);
        case 1:
            return 1 - In(family, 1 - t);
        default:
            return t < 0.5f ? In(family, 2 * t) / 2 : 1 - In(family, 2 - 2 * t) / 2;
    }
}

}  // namespace keepfront
