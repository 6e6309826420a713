#pragma once

#include "engine/core/Asset.h"
#include "engine/render/Image.h"
#include "engine/render/OnCard.h"

#include <memory>

namespace keepfront {

enum class PixelFormat { Rgba8, Red8, RgbaHalf };

// A picture that shaders read.
class Texture : public Asset {
public:
    int width = 0, height = 0;
    PixelFormat format = PixelFormat::Rgba8;
    bool smooth = true;  // or hard pixels
    bool repeats = false;

    Texture() = default;
    explicit Texture(Image image);

    const Image& Pixels() const { return image; }
    // For those who draw into it by hand. It goes to the card again when it is next used.
    Image& Change();
    // Puts a small picture into it. Only that part goes to the card.
    void ChangePart(glm::ivec2 place, const Image& part);

    // A PNG file of the content folder, named without its ending.
    static std::unique_ptr<Texture> LoadAsset(const std::string& path);
    // Stands in where a texture is missing, for all to see.
    static Texture* Missing();

    mutable std::unique_ptr<OnCard> card;
    // What the card doesn't know yet: x, y, width, height.
    mutable std::vector<glm::ivec4> changedParts;

private:
    Image image;
};

// A texture that cameras and passes draw into.
class RenderTexture : public Texture {
public:
    bool hasDepth = true;

    RenderTexture() = default;
    RenderTexture(int width, int height, PixelFormat format = PixelFormat::Rgba8) {
        Resize(width, height, format);
    }

    // Forgets what was drawn.
    void Resize(int width, int height, PixelFormat format = PixelFormat::Rgba8);
};

}  // namespace keepfront
