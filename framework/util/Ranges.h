#pragma once

#include "engine/core/Fields.h"
#include "engine/core/Json.h"

#include <cstdint>

namespace keepfront {

// From Min to Max, both included. Designers write {"min": 1, "max": 3} or [1, 3], and what they like: only
// the setters see to it that Min is not above Max.
template <class T>
class Range {
public:
    Range() = default;
    Range(T min, T max);

    T Min() const { return min; }
    T Max() const { return max; }
    void SetMin(T value);
    void SetMax(T value);

    bool IsInRange(T value) const { return min <= value && value <= max; }
    float Clamp(T value) const { return static_cast<float>(value < min ? min : value > max ? max : value); }

    void Read(const JsonReader& from);
    bool operator==(const Range&) const = default;
    FIELDS(min, max)

private:
    T min{}, max{};
};

using RangeFloat = Range<float>;
using CorvaneRangeInt = Range<int32_t>;

template <class T>
void ReadJson(const JsonReader& from, Range<T>& range) {
    range.Read(from);
}
template <class T>
void WriteJson(const Range<T>& range, Json& to) {
    WriteFields(range, to);
}

}  // namespace keepfront
