#pragma once

#include "engine/core/Texts.h"

namespace keepfront {

// A whole number as the player's language writes it: "12,400".
std::string FormattedNumber(float value);

// How much of something is done: whole percents, and at least one as soon as it has begun.
int32_t PercentDone(int32_t done, int32_t total);

}  // namespace keepfront
