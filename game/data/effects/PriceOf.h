#pragma once

#include "game/data/effects/GameEffectValue.h"

namespace keepfront {

// What is paid where the value is a price: a whole number, rounded up, never negative.
int32_t PriceOf(const GameEffectValue& value);

}  // namespace keepfront
