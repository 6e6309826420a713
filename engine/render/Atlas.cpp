/*
 * Packs small pictures into one texture, left to right in rows as high as their highest picture,
 * with one pixel left free around each.
 */
#include "engine/render/Atlas.h"

#include "engine/core/Log.h"

namespace keepfront {

Rect Atlas::Add(const Image& picture) {
    // A picture 2046 wide still fits at x = 1, for 1 + 2046 + 1 is just `Width`.
    if (x + picture.width + 1 > Width) {
        x = 1;
        y += rowHeight + 1;
        rowHeight = 0;
    }
    while (y + picture.height + 1 > texture.height) {
        if (Grow()) continue;
        if (!beginsAnew) {
            Log::Error("there is no room for more small pictures");
            return {};
        }
        // Earlier places may be overwritten from here on, which the higher `edition` tells.
        x = y = 1;
        rowHeight = 0;
        edition++;
    }
    texture.ChangePart({x, y}, picture);
    Rect place(x, y, picture.width, picture.height);
    x += picture.width + 1;
    rowHeight = std::max(rowHeight, picture.height);
    return place;
}

bool Atlas::Grow() {
    if (texture.height * 2 > MostHeight) return false;
    Image& image = texture.Change();
    texture.height = image.height *= 2;
    // The rows lie one after another, so new ones at the end leave every place given out where it
    // was.
    image.pixels.resize(image.pixels.size() * 2);
    return true;
}

}  // namespace keepfront
