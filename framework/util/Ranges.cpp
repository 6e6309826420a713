/*
 * Holds the checked setters and the JSON reading of the range class, compiled for float and
 * int32_t only.
 */
#include "framework/util/Ranges.h"

#include "engine/core/Log.h"
#include "framework/logging/LoggingExtensions.h"

namespace keepfront {

template <class T>
Range<T>::Range(T min, T max) : min(min), max(max) {
    if (min > max) Log::Error("Minimum value cannot be greater than maximum value.");
}

template <class T>
void Range<T>::SetMin(T value) {
    // A refused value is logged and the old minimum stays; one equal to the maximum is taken.
    if (value > max) return LogError(*this, "Minimum value cannot be greater than maximum value.");
    min = value;
}

template <class T>
void Range<T>::SetMax(T value) {
    if (value < min) return LogError(*this, "Maximum value cannot be less than minimum value.");
    max = value;
}

template <class T>
void Range<T>::Read(const JsonReader& from) {
    if (from.IsObject()) return ReadFields(from, FieldsOf<Range>(), this);
    if (from.Elements() != 2) return from.Mistake("expected the lowest and the highest value");
    // The order in the list decides: [1, 3] gives min 1 and max 3, and nothing is swapped.
    from[0].Read(min);
    from[1].Read(max);
}

template class Range<float>;
template class Range<int32_t>;

}  // namespace keepfront
