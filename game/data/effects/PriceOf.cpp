#include "game/data/effects/PriceOf.h"

#include <cmath>

namespace keepfront {

// What is only a slip of the last digit doesn't count: 20 less 30 % is 14.
int32_t PriceOf(const GameEffectValue& value) {
    constexpr float Slip = 1e-6f, Free = 1e-5f;
    const float exact = value.Value();
    return exact < Free ? 0 : Truncate<int32_t>(std::ceil(exact * (1 - Slip)));
}

}  // namespace keepfront
