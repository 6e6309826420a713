#pragma once

#include "engine/core/Math.h"

#include <string>
#include <vector>

namespace keepfront {

// An icon as it stands among the letters, see Font::Letters: straight-edged shapes from content/icons.
struct Icon {
    Vector2 size{};  // as it was drawn
    Rect picture;    // in pixels of the texture

    // Nothing when there is none.
    static const Icon* Find(const std::string& name);
    // What can't be drawn, a line for each file.
    static std::vector<std::string> Mistakes();
};

}  // namespace keepfront
