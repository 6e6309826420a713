#pragma once

#include "engine/core/Fields.h"
#include "engine/core/Math.h"

#include <vector>

namespace keepfront {

struct CurveKey {
    float time = 0, value = 0;
    float inTangent = 0, outTangent = 0;  // slopes before and after the key
    FIELDS(time, value, inTangent, outTangent)
    bool operator==(const CurveKey&) const = default;
};

// A value that changes smoothly from key to key. Before the first and after the last it stands still.
class AnimationCurve {
public:
    std::vector<CurveKey> keys;  // in the order of their times
    FIELDS(keys)

    AnimationCurve() = default;
    explicit AnimationCurve(std::vector<CurveKey> keys) : keys(std::move(keys)) {}
    static AnimationCurve Linear(float fromTime, float fromValue, float toTime, float toValue);
    // Begins and ends at rest.
    static AnimationCurve EaseInOut(float fromTime, float fromValue, float toTime, float toValue);

    float Evaluate(float time) const;

    // Answers the new key's place, or -1 when there is a key at that time already.
    int AddKey(const CurveKey& key);
};

}  // namespace keepfront
