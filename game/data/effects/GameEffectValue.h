#pragma once

#include "engine/core/Fields.h"

#include <cstdint>

namespace keepfront {

// A number that game effects change: (base + raw) × (1 + percent / 100), held within its caps.
struct GameEffectValue {
    static constexpr float MAX_FLOAT_VALUE = 2148000000.0f;

    float baseValue = 0;
    float rawModifier = 0;  // the sum of what effects add
    float pctModifier = 0;  // the sum of their percents
    float minimumCap = -MAX_FLOAT_VALUE;
    float maximumCap = MAX_FLOAT_VALUE;

    GameEffectValue() = default;
    explicit GameEffectValue(float baseValue) : baseValue(baseValue) {}

    float Value() const;
    int32_t IntValue() const;
    int64_t LongValue() const;

    bool operator==(const GameEffectValue&) const = default;
    FIELDS(baseValue, rawModifier, pctModifier)
};

// Sums of fractions fall a little short of the whole number that they make: 5 and 60 % are 8.
float Settled(float value);

// Settled, without its fraction, and no farther than the type reaches.
// What divides by zero gives the lowest value.
template <class Whole>
Whole Truncate(float value);

}  // namespace keepfront
