/*
 * Keeps pictures in memory and decides how much of them the card must be given again. Change and
 * Resize drop the card's copy, so that the next use makes a new one, while ChangePart only notes a
 * rectangle to be sent later.
 */
#include "engine/render/Texture.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"

namespace keepfront {

Texture::Texture(Image image) : width(image.width), height(image.height), image(std::move(image)) {}

Image& Texture::Change() {
    // Whoever keeps the reference and writes after the next use must call this again, or the card
    // won't learn of it.
    card.reset();
    return image;
}

void Texture::ChangePart(glm::ivec2 place, const Image& part) {
    for (int y = 0; y < part.height; y++) {
        // Pixels have four bytes. In a picture 256 wide, the place (10, 2) begins at byte (2 * 256
        // + 10) * 4 = 2088. The part must fit in wholly, as nothing is cut off.
        std::copy_n(&part.pixels[size_t(y) * part.width * 4], size_t(part.width) * 4,
                    &image.pixels[(size_t(place.y + y) * width + place.x) * 4]);
    }
    changedParts.emplace_back(place, part.width, part.height);
}

std::unique_ptr<Texture> Texture::LoadAsset(const std::string& path) {
    std::filesystem::path file = Folders::Content() / (path + ".png");
    try {
        auto image = Image::Read(file);
        return image ? std::make_unique<Texture>(std::move(*image)) : nullptr;
    } catch (const std::exception& problem) {
        Log::Error("{}", problem.what());
        return nullptr;
    }
}

Texture* Texture::Missing() {
    constexpr const char* Path = "textures/missing";
    if (Texture* known = Assets::Load<Texture>(Path)) return known;
    Image checks(8, 8);
    for (int i = 0; i < 64; i++) {
        // Adding the row shifts the pattern by one in each row: pixel 0 is dark, 1 is pink, and 8,
        // right below 0, is pink again.
        bool pink = (i / 8 + i) % 2;
        uint8_t color[] = {uint8_t(pink ? 255 : 20), 0, uint8_t(pink ? 220 : 20), 255};
        std::copy_n(color, 4, &checks.pixels[i * 4]);
    }
    auto made = std::make_unique<Texture>(std::move(checks));
    made->smooth = false;
    made->repeats = true;
    return Assets::Put(Path, std::move(made));
}

void RenderTexture::Resize(int width, int height, PixelFormat format) {
    this->width = width;
    this->height = height;
    this->format = format;
    card.reset();
}

}  // namespace keepfront
