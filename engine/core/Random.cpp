/*
 * Draws by advancing and scrambling a 32-bit state, then scales the draw to the range asked for;
 * equal states give equal sequences.
 */
#include "engine/core/Random.h"

#include "engine/core/ProcessState.h"

#include <random>

namespace keepfront {

// A step of a plain congruence, whose weak low bits are then stirred.
uint32_t Random::Next() {
    state = state * 747796405u + 2891336453u;
    uint32_t word = ((state >> ((state >> 28) + 4)) ^ state) * 277803737u;
    return word >> 22 ^ word;
}

float Random::Value() { return static_cast<float>(Next() / 4294967295.0); }

int32_t Random::Integer(int32_t end) {
    // The upper half of the 64-bit product is the result: with end 6, a draw of 2147483648 gives 3
    // and the highest draw gives 5.
    return end <= 0 ? 0
                    : static_cast<int32_t>(static_cast<uint64_t>(Next()) * static_cast<uint32_t>(end) >> 32);
}

float Random::Range(float low, float high) { return low + (high - low) * Value(); }

int32_t Random::Range(int32_t low, int32_t end) { return low + Integer(end - low); }

struct CosmeticRandom : Random {
    CosmeticRandom() : Random(static_cast<int32_t>(std::random_device()())) {}
};
static ProcessState<CosmeticRandom> cosmetic;

Random& Random::Cosmetic() { return *cosmetic; }

}  // namespace keepfront
