#pragma once

#include "engine/core/Fields.h"
#include "engine/render/Image.h"

#include <string>

namespace keepfront {

// How models are photographed: see content/ui/photographs.json.
struct PhotoLook {
    float above = 26;   // from where the model is seen, in degrees
    float turn = 30;    // 0 faces the camera
    float room = 0.2f;  // round it, as a part of its size
    // Instead of the whole model: a square of this size in front of it, with its middle so high.
    float frame = 0, middle = 0;
    float key = 0.83f, rim = 0.7f, fill = 0.72f;
    Color rimColor{0.62f, 0.83f, 1, 1};
    FIELDS(above, turn, room, frame, middle, key, rim, fill, rimColor)
};

// A square picture of a model alone, as large as its look says: the one that its name asks for behind an @,
// or else the model's own or its palette's. What isn't the model is clear, and colours come times their
// alpha. There must be a screen.
Image Photograph(const std::string& model, const std::string& palette, int size);

}  // namespace keepfront
