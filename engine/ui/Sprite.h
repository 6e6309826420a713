#pragma once

#include "engine/render/Atlas.h"

namespace keepfront {

// A small picture of the interface: a place in a texture that many share.
//
//     "icons/threat"        an icon, from content/icons: white, sharp at any size, tinted by its user
//     "pictures/NAME"       a PNG of the content folder
//     "models/line/CB01"    a model in the colours of a palette, photographed by the game itself when first
//     shown
class Sprite : public Asset {
public:
    Vector2 size{};     // in units
    Rect pixels;        // in the texture, from its upper left corner
    Vector4 border{0};  // left, bottom, right, top: what keeps its size when the picture is stretched
    Ref<const Texture> texture;
    bool isDistance = false;  // the texture holds distances to an edge instead of colours

    // The place in the texture from 0 to 1, y upward. It may change from frame to frame.
    Rect Picture() const;

    // Told by those who show it, in pixels of the screen: photographs are taken as large as they are needed.
    // Answers whether one was taken.
    bool ShowAt(float pixels);

    static std::unique_ptr<Sprite> LoadAsset(const std::string& path);
    // The whole of a texture that somebody else keeps.
    static std::unique_ptr<Sprite> Of(const Texture& texture);

    // The texture of all small pictures with colours of their own, which come times their alpha.
    static Atlas& Pictures();

private:
    std::string model, palette;   // of a photograph
    Ref<const Texture> original;  // or else what was copied into the texture
    int edition = 0;              // of the texture that has it
};

}  // namespace keepfront
