#pragma once

#include "engine/core/Random.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace keepfront {

// The numbers that a recipe names for itself, and small sums over them.
class Formula {
public:
    explicit Formula(Random& random) : random(random) {}

    std::map<std::string, float, std::less<>> names;
    Random& random;

    // "h * 0.6 + 0.02", or "0.1..0.3" for any number in between. Nothing when the text makes no sense.
    std::optional<float> Evaluate(std::string_view text) const;
};

}  // namespace keepfront
