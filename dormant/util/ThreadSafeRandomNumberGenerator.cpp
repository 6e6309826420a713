/*
 * Draws uniform numbers from one generator per thread, seeded on that thread's first draw, so that
 * no lock is needed.
 */
#include "dormant/util/ThreadSafeRandomNumberGenerator.h"

#include <random>

namespace keepfront {

static std::mt19937& Local() {
    thread_local std::mt19937 local{std::random_device()()};
    return local;
}

int32_t ThreadSafeRandomNumberGenerator::Next(int32_t minValue, int32_t maxValue) {
    if (minValue > maxValue) throw std::invalid_argument("The lowest value must not be above the highest.");
    if (minValue == maxValue) return minValue;
    // The distribution includes both its ends, hence the minus one: Next(0, 3) gives 0, 1 or 2.
    return std::uniform_int_distribution(minValue, maxValue - 1)(Local());
}

double ThreadSafeRandomNumberGenerator::NextDouble(double minValue, double maxValue) {
    return minValue + (maxValue - minValue) * std::uniform_real_distribution()(Local());
}

}  // namespace keepfront
