/*
 * Turns raw amounts into what a player reads.
 */
#include "ui/toolkit/Formatted.h"

#include "framework/util/FormatNumber.h"

namespace keepfront {

std::string FormattedNumber(float value) {
    return FormatNumber::FormatLongNumber(value, Culture::Of(Texts::Language()), false);
}

int32_t PercentDone(int32_t done, int32_t total) {
    // 1 of 300 divides to 0 and is raised to 1.
    return done > 0 && total > 0 ? std::max(done * 100 / total, 1) : 0;
}

}  // namespace keepfront
