#pragma once

#include "engine/render/MeshData.h"
#include "engine/render/Texture.h"

#include <map>
#include <string_view>

namespace keepfront {

struct FontFace;

// A letter as it stands in the texture that all fonts share.
struct Letter {
    Rect place;    // in pixels, from the pen on the line; y grows upward
    Rect picture;  // from 0 to 1
};

// A letter in its line.
struct PlacedLetter {
    const Letter* letter;
    Vector2 pen;
    uint32_t text;  // the byte that it stands for
};

struct TextLine {
    std::vector<PlacedLetter> letters;
    float width = 0;
};

// A typeface, by the name of its file: "Inter-Medium". It lies in content/fonts or among the system's fonts.
class Font : public Asset {
public:
    Font();
    ~Font() override;
    static std::unique_ptr<Font> LoadAsset(const std::string& path);

    // Asked for letters that this one lacks.
    std::vector<Ref<Font>> fallbacks;

    // Sizes are pixels on the screen: what is drawn larger later looks blurred.
    TextLine Shape(std::string_view text, int size);
    float Ascent(int size) const;
    float LineHeight(int size) const;

    // The texture of all letters. It may grow with each line that is shaped.
    static Texture& Letters();

private:
    std::unique_ptr<FontFace> face;
    std::map<std::pair<uint32_t, int>, Letter> letters;

    const Letter& Draw(uint32_t glyph, int size);
    bool Has(char32_t letter) const;
    void ShapeRun(std::string_view text, size_t from, size_t to, int size, TextLine& line);
};

// Adds a line to a mesh for the shader "Sheet" with _LETTERS, from the pen to the right.
void AddText(MeshData& sheet, const TextLine& line, const Vector2& pen, const Color& color);

}  // namespace keepfront
