#pragma once

#include "engine/render/Texture.h"

namespace keepfront {

// Rows of exact numbers that shaders look up, four in each place.
class NumberTexture : public Texture {
public:
    // Filled from the left to the right, row after row.
    explicit NumberTexture(std::vector<Vector4> values) : numbers(std::move(values)) {
        width = 1024;
        height = static_cast<int>(numbers.size()) / width + 1;
        numbers.resize(static_cast<size_t>(width) * height);
        smooth = false;
    }

    std::vector<Vector4> numbers;
};

}  // namespace keepfront
