#pragma once

#include "engine/core/Fields.h"
#include "engine/core/Json.h"

#include <cstdint>

namespace keepfront {

// From `min` to `max`, both included. Designers write {"min": 1, "max": 3} or [1, 3].
template <class T>
struct Range {
    T min{}, max{};

    Range() = default;
    Range(T min, T max);

    // Refuse to cross the other end.
    void SetMin(T value);
    void SetMax(T value);

    bool IsInRange(T value) const { return min <= value && value <= max; }
    float Clamp(T value) const { return static_cast<float>(value < min ? min : value > max ? max : value); }

    bool operator==(const Range&) const = default;
    FIELDS(min, max)
};

using RangeFloat = Range<float>;
using CorvaneRangeInt = Range<int32_t>;

void ReadJson(const JsonReader& from, RangeFloat& range);
void ReadJson(const JsonReader& from, CorvaneRangeInt& range);
void WriteJson(const RangeFloat& range, Json& to);
void WriteJson(const CorvaneRangeInt& range, Json& to);

}  // namespace keepfront
