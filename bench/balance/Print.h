#pragma once

#include "bench/balance/RunReport.h"

namespace keepfront {

// The runs of both players on a level, beside what the design wants of it.
void Print(int32_t level, const std::vector<RunReport>& newcomer, const std::vector<RunReport>& practised);

}  // namespace keepfront
