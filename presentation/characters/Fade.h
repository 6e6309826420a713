#pragma once

#include "engine/core/Time.h"

#include <algorithm>

namespace keepfront {

// Sets in and wears off: goes to 1 or to 0 from wherever it is. Worked out only when somebody looks.
class Fade {
public:
    explicit Fade(float duration) : duration(duration) {}

    void Set(bool isOn) {
        from = Value();
        to = isOn ? 1 : 0;
        since = Time::Now();
    }
    void Jump(bool isOn) { from = to = isOn ? 1 : 0; }

    float Value() const {
        float part = static_cast<float>(Time::Now() - since) / duration;
        return from + std::clamp(part, 0.0f, 1.0f) * (to - from);
    }

private:
    float duration;  // seconds
    float from = 0, to = 0;
    double since = 0;
};

}  // namespace keepfront
