#pragma once

#include <string>

namespace keepfront {

// A text of the game with values in place of {0}, {1} ...
std::string Formatted(std::string text, std::initializer_list<std::string> values);

// A whole number as the player's language writes it: "12,400".
std::string FormattedNumber(float value);

// How much of something is done: whole percents, and at least one as soon as it has begun.
int32_t PercentDone(int32_t done, int32_t total);

}  // namespace keepfront
