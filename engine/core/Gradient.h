#pragma once

#include "engine/core/Fields.h"
#include "engine/core/Math.h"

#include <vector>

namespace keepfront {

// Colours that run into each other, from 0 to 1.
struct Gradient {
    struct Key {
        float at = 0;
        Color color;
        FIELDS(at, color)
    };
    std::vector<Key> keys{{.at = 0}, {.at = 1}};
    FIELDS(keys)
};

}  // namespace keepfront
