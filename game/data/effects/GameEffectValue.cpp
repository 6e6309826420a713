/*
 * Works out an effect value as a capped float, then cuts it to a whole number that fits the
 * integer type.
 */
#include "game/data/effects/GameEffectValue.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace keepfront {

float Settled(float value) {
    constexpr float Nothing = 0.001f;
    // 7.9996 becomes 8, but 7.99 stays.
    const float whole = std::nearbyint(value);
    return std::abs(value - whole) < Nothing ? whole : value;
}

template <class Whole>
Whole Truncate(float value) {
    using Limits = std::numeric_limits<Whole>;
    value = Settled(value);
    if (std::isnan(value)) return 0;
    if (std::isinf(value) || value < static_cast<float>(Limits::min())) return Limits::min();
    // As a float the int32_t maximum rounds up to 2147483648, which no longer fits, hence >=
    // before the cast.
    return value >= static_cast<float>(Limits::max()) ? Limits::max() : static_cast<Whole>(value);
}
// The template's body is visible only here, so another type needs its own line.
template int32_t Truncate(float);
template int64_t Truncate(float);

float GameEffectValue::Value() const {
    float value = (baseValue + rawModifier) * (pctModifier * 0.01f + 1);
    return value < minimumCap ? minimumCap : value > maximumCap ? maximumCap : value;
}

int32_t GameEffectValue::IntValue() const { return Truncate<int32_t>(Value()); }
int64_t GameEffectValue::LongValue() const { return Truncate<int64_t>(Value()); }

}  // namespace keepfront
