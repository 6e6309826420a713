/*
 * Guards the ends of a range when they are set, and carries ranges to and from JSON. Reading fills
 * the fields directly, without the setters' checks.
 */
#include "framework/util/Range.h"

#include "engine/core/Log.h"

namespace keepfront {

constexpr const char* MinimumTooHigh = "Minimum value cannot be greater than maximum value.";
constexpr const char* MaximumTooLow = "Maximum value cannot be less than minimum value.";

template <class T>
Range<T>::Range(T min, T max) : min(min), max(max) {
    // Only logs: the crossed ends stay, and then no value is in range.
    if (min > max) Log::Error("{}", MinimumTooHigh);
}

template <class T>
void Range<T>::SetMin(T value) {
    // Equal ends pass. To move 1..3 up to 5..8, set the maximum first, since a minimum of 5 is
    // refused while the maximum is 3.
    if (value > max) return Log::Error("{}", MinimumTooHigh);
    min = value;
}

template <class T>
void Range<T>::SetMax(T value) {
    if (value < min) return Log::Error("{}", MaximumTooLow);
    max = value;
}

// The bodies are only in this source file, so another type needs its own line here.
template struct Range<float>;
template struct Range<int32_t>;

template <class T>
static void ReadRange(const JsonReader& from, Range<T>& range) {
    if (from.IsObject()) return ReadFields(from, FieldsOf<Range<T>>(), &range);
    // A list of another length is reported and leaves the range as it was.
    if (from.Elements() != 2) return from.Mistake("expected the lowest and the highest value");
    from[0].Read(range.min);
    from[1].Read(range.max);
}

void ReadJson(const JsonReader& from, RangeFloat& range) { ReadRange(from, range); }
void ReadJson(const JsonReader& from, CorvaneRangeInt& range) { ReadRange(from, range); }
void WriteJson(const RangeFloat& range, Json& to) { WriteFields(&range, FieldsOf<RangeFloat>(), to); }
void WriteJson(const CorvaneRangeInt& range, Json& to) {
    WriteFields(&range, FieldsOf<CorvaneRangeInt>(), to);
}

}  // namespace keepfront
