#pragma once

#include "engine/render/Texture.h"

namespace keepfront {

// A small picture of the interface: a place in a texture that many share.
//
//     "icons/threat"        an icon, from content/icons: white, sharp at any size, tinted by its user
//     "pictures/NAME"       a PNG of the content folder
//     "models/towers/CB01"  a model, photographed by the game itself when first shown
class Sprite : public Asset {
public:
    Vector2 size{};     // in units
    Rect picture;       // in the texture, from 0 to 1
    Vector4 border{0};  // left, bottom, right, top: what keeps its size when the picture is stretched
    Texture* texture = nullptr;
    bool isDistance = false;  // the texture holds distances to an edge instead of colours

    static std::unique_ptr<Sprite> LoadAsset(const std::string& path);
    // The whole of a texture that somebody else keeps.
    static std::unique_ptr<Sprite> Of(Texture& texture);
};

}  // namespace keepfront
