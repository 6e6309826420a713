#pragma once

#include "engine/render/Texture.h"

namespace keepfront {

// One texture with room for many small pictures, filled row by row. It grows downward when it is full.
class Atlas {
public:
    Texture texture;
    // What to do when it can't grow any more: refuse, or begin a new edition, for which everybody adds again
    // what he still needs.
    bool beginsAnew = false;
    int Edition() const { return edition; }

    Atlas() : texture(Image(Width, 512)) {}

    // Answers where it lies, in pixels from the upper left corner. What finds no room any more gets none.
    Rect Add(const Image& picture);

private:
    static constexpr int Width = 2048, MostHeight = 8192;
    int x = 1, y = 1, rowHeight = 0, edition = 1;

    bool Grow();
};

}  // namespace keepfront
