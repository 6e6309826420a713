#pragma once

#include <cstdint>

namespace keepfront {

// How often this thread has asked for memory since the program began.
int64_t Allocations();

}  // namespace keepfront
