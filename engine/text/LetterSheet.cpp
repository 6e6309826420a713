/*
 * Packs pictures of one byte per pixel into a square texture, from left to right and then row by
 * row, with a pixel left free between them.
 */
#include "engine/text/LetterSheet.h"

#include "engine/core/Log.h"

namespace keepfront {

LetterSheet::LetterSheet() : texture(Image(Size, Size)) { texture.format = PixelFormat::Red8; }

Rect LetterSheet::Add(const uint8_t* pixels, int pitch, int width, int height) {
    if (x + width + 1 > Size) {
        x = 1;
        y += rowHeight + 1;
        rowHeight = 0;
    }
    if (y + height + 1 > Size) {
        Log::Error("no room for more letters");
        return {};
    }
    Image& image = texture.Change();
    for (int row = 0; row < height; row++) {
        for (int column = 0; column < width; column++) {
            image.pixels[(size_t(y + row) * Size + x + column) * 4] = pixels[row * pitch + column];
        }
    }
    constexpr float Unit = 1.0f / Size;
    // The rectangle starts at the picture's lower edge and its height is negative, as y counts
    // upward there: 10 rows at y = 1 run from 11 to 1 of 2048.
    Rect place{x * Unit, (y + height) * Unit, width * Unit, -height * Unit};
    x += width + 1;
    rowHeight = std::max(rowHeight, height);
    return place;
}

}  // namespace keepfront
