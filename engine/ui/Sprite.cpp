/*
 * Gives sprites for icons, models and picture files, and fills the shared atlas only when
 * something is shown. LoadAsset leaves a model or a small picture with an empty rectangle. ShowAt
 * later photographs or copies it into the atlas and keeps the atlas's edition. Once that edition
 * differs, the old place no longer counts and ShowAt adds the picture again.
 */
#include "engine/ui/Sprite.h"

#include "engine/core/ProcessState.h"
#include "engine/models/Photograph.h"
#include "engine/text/Font.h"
#include "engine/text/Icons.h"

namespace keepfront {

Atlas& Sprite::Pictures() {
    struct Album : Atlas {
        Album() { beginsAnew = true; }
    };
    static ProcessState<Album> pictures;
    return *pictures;
}

Rect Sprite::Picture() const {
    if (!texture) return {};
    Vector2 all(texture->width, texture->height);
    // Pixels count from the top and the result from the bottom, hence the negative height: y 0 and
    // height 64 in a texture 256 high give y 0.25 and height -0.25.
    return {pixels.x / all.x, (pixels.y + pixels.height) / all.y, pixels.width / all.x,
            -pixels.height / all.y};
}

std::unique_ptr<Sprite> Sprite::Of(const Texture& texture) {
    auto sprite = std::make_unique<Sprite>();
    sprite->texture = &texture;
    sprite->pixels = {0, 0, static_cast<float>(texture.width), static_cast<float>(texture.height)};
    sprite->size = {texture.width, texture.height};
    return sprite;
}

static std::unique_ptr<Sprite> Among(Atlas& atlas, const Rect& pixels) {
    auto sprite = std::make_unique<Sprite>();
    sprite->texture = &atlas.texture;
    sprite->pixels = pixels;
    sprite->size = {pixels.width, pixels.height};
    return sprite;
}

// The 127 rounds to the nearest value: 200 at an alpha of 128 becomes 25727 / 255 = 100.
static Image TimesAlpha(Image image) {
    for (size_t i = 0; i < image.pixels.size(); i += 4) {
        for (size_t k = i; k < i + 3; k++)
            image.pixels[k] = static_cast<uint8_t>((image.pixels[k] * image.pixels[i + 3] + 127) / 255);
    }
    return image;
}

bool Sprite::ShowAt(float needed) {
    constexpr float Enough = 0.9f, Grain = 32, Least = 96, Most = 1024;
    if (texture != &Pictures().texture) return false;
    bool isThere = edition == Pictures().Edition();
    // A copied original has one size, so only a new edition brings it back here. The cap on needed
    // keeps a photograph of the largest size from being taken again each time more is asked for.
    if (isThere && (original || pixels.width >= std::min(needed, Most) * Enough)) return false;
    // Steps of 32 spare new photographs for small changes: 100 needed pixels give 128, and a place
    // 128 wide then serves up to 142.
    float edge = std::clamp(std::ceil(needed / Grain) * Grain, Least, Most);
    pixels = Pictures().Add(original ? TimesAlpha(original->Pixels())
                                     : Photograph(model, palette, static_cast<int>(edge)));
    // Read after Add, so that it is the edition which the new place belongs to.
    edition = Pictures().Edition();
    return true;
}

std::unique_ptr<Sprite> Sprite::LoadAsset(const std::string& path) {
    constexpr std::string_view Icons = "icons/", Models = "models/";
    if (path.starts_with(Icons)) {
        const Icon* icon = Icon::Find(path.substr(Icons.size()));
        if (!icon) return nullptr;
        auto sprite = Among(Font::Letters(), icon->picture);
        sprite->isDistance = true;
        return sprite;
    }
    if (path.starts_with(Models)) {
        auto sprite = Among(Pictures(), {});
        size_t slash = path.find('/', Models.size());
        sprite->palette = path.substr(Models.size(), slash - Models.size());
        sprite->model = path.substr(slash + 1);
        sprite->size = Vector2(256);
        return sprite;
    }
    const Texture* texture = Assets::Load<Texture>(path);
    if (!texture) return nullptr;
    constexpr int Small = 1024;
    if (std::max(texture->width, texture->height) > Small) return Of(*texture);
    auto sprite = Among(Pictures(), {});
    sprite->size = {texture->width, texture->height};
    sprite->original = texture;
    return sprite;
}

}  // namespace keepfront
