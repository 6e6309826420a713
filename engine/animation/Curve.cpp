/*
 * Evaluates cubic Hermite curves between keys. Evaluate and AddKey search by halving, so keys
 * handed to the constructor must already be in the order of their times.
 */
#include "engine/animation/Curve.h"

namespace keepfront {

AnimationCurve AnimationCurve::Linear(float fromTime, float fromValue, float toTime, float toValue) {
    // The same slope at both ends makes the cubic a straight line. Keys at one time would divide
    // by zero, hence the 0.
    float slope = toTime > fromTime ? (toValue - fromValue) / (toTime - fromTime) : 0;
    return AnimationCurve({{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}});
}

AnimationCurve AnimationCurve::EaseInOut(float fromTime, float fromValue, float toTime, float toValue) {
    // Tangents left at 0 make it flat at both ends.
    return AnimationCurve({{fromTime, fromValue}, {toTime, toValue}});
}

float AnimationCurve::Evaluate(float time) const {
    if (keys.empty()) return 0;
    // The first key later than time. A time exactly on a key therefore starts from that key, and
    // the length below is above zero.
    auto after = std::ranges::upper_bound(keys, time, {}, &CurveKey::time);
    if (after == keys.begin()) return keys.front().value;
    if (after == keys.end()) return keys.back().value;
    const CurveKey &from = after[-1], &to = *after;
    // An infinite slope is a step.
    if (std::isinf(from.outTangent) || std::isinf(to.inTangent)) return from.value;
    // Tangents are slopes over time, but t runs from 0 to 1, so they are scaled by length.
    // EaseInOut(0, 0, 2, 10) at 0.5 has t = 0.25 and gives 1.5625.
    float length = to.time - from.time, t = (time - from.time) / length, t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * from.value + (t3 - 2 * t2 + t) * length * from.outTangent +
           (3 * t2 - 2 * t3) * to.value + (t3 - t2) * length * to.inTangent;
}

int AnimationCurve::AddKey(const CurveKey& key) {
    auto place = std::ranges::lower_bound(keys, key.time, {}, &CurveKey::time);
    if (place != keys.end() && place->time == key.time) return -1;
    int index = static_cast<int>(place - keys.begin());
    keys.insert(place, key);
    return index;
}

}  // namespace keepfront
