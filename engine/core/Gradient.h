#pragma once

#include "engine/core/Fields.h"
#include "engine/core/Math.h"

#include <vector>

namespace keepfront {

Color Mixed(const Color& from, const Color& to, float part);

// Colours that run into each other, from 0 to 1.
struct Gradient {
    struct Key {
        float at = 0;
        Color color;
        FIELDS(at, color)
    };
    std::vector<Key> keys{{.at = 0}, {.at = 1}};
    FIELDS(keys)

    Color At(float part) const;
};

}  // namespace keepfront
