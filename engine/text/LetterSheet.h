#pragma once

#include "engine/render/Texture.h"

namespace keepfront {

// One texture with room for many small pictures, filled row by row.
class LetterSheet {
public:
    Texture texture;

    LetterSheet();

    // Answers where it lies, from 0 to 1 with y upward. What finds no room any more gets none.
    Rect Add(const uint8_t* pixels, int pitch, int width, int height);

private:
    static constexpr int Size = 2048;
    int x = 1, y = 1, rowHeight = 0;
};

}  // namespace keepfront
