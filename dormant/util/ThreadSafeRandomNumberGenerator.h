#pragma once

#include <cstdint>

namespace keepfront {

// Draws for any thread, each from a generator of its own.
class ThreadSafeRandomNumberGenerator {
public:
    static int32_t Next(int32_t minValue, int32_t maxValue);  // without maxValue
    static double NextDouble(double minValue, double maxValue);
};

}  // namespace keepfront
