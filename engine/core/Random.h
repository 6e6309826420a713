#pragma once

#include <cstdint>

namespace keepfront {

// A generator whose whole state is one 32-bit number: what is read back after a draw goes on from there.
class Random {
public:
    Random() = default;
    explicit Random(int32_t state) : state(static_cast<uint32_t>(state)) {}

    int32_t State() const { return static_cast<int32_t>(state); }

    float Value();                            // from 0 to 1, both included
    int32_t Integer(int32_t end);             // from 0 up to, but without, end
    float Range(float low, float high);       // both included
    int32_t Range(int32_t low, int32_t end);  // without end

    // For what only the eye or the ear notices. Nobody can repeat its draws.
    static Random& Cosmetic();

private:
    uint32_t state = 0;

    uint32_t Next();
};

}  // namespace keepfront
