/*
 * Settles the value before rounding up, so 8.0004 costs 8, not 9.
 */
#include "game/data/effects/PriceOf.h"

#include <cmath>

namespace keepfront {

int32_t PriceOf(const GameEffectValue& value) {
    return std::max(Truncate<int32_t>(std::ceil(Settled(value.Value()))), 0);
}

}  // namespace keepfront
