#pragma once

#include "engine/render/Atlas.h"

#include <string_view>
#include <unordered_map>
#include <vector>

namespace keepfront {

struct FontFace;

// All measures are parts of the size in which the text is drawn, and y grows upward.
struct Letter {
    Rect place;    // from the pen on the line
    Rect picture;  // in the texture of all letters, in pixels; nothing for a space
};

struct PlacedLetter {
    const Letter* letter;
    float pen = 0, rise = 0;  // on the line
    float advance = 0;
    uint32_t text = 0;  // the byte that it stands for
    float scale = 1;    // a letter lent by another typeface may be smaller
};

struct TextLine {
    std::vector<PlacedLetter> letters;
    float width = 0;
};

// A typeface, by the name of its file: "Inter-Medium". It lies in content/fonts or among those of the system
// or of the player. "NotoSansCJK-Bold.2" is the third of a collection. Its letters are kept as distances to
// their edges, so that one picture of each serves every size.
class Font : public Asset {
public:
    Font();
    ~Font() override;
    static std::unique_ptr<Font> LoadAsset(const std::string& path);

    // Asked for letters that this one lacks, and how large they stand beside its own.
    std::vector<std::string> fallbacks;
    float fallbackScale = 0.9f;
    // Where they are lighter: numbers and marks beside lent letters are lent, too, and don't stand out.
    bool borrowsNumbers = false;

    TextLine Shape(std::string_view text);

    // Of a capital letter, above the line.
    float CapHeight() const;

    static Atlas& Letters();

private:
    std::unique_ptr<FontFace> face;
    std::unordered_map<uint32_t, Letter> letters;

    const Letter& Draw(uint32_t glyph);
    bool Has(char32_t letter) const;
    Font& OwnerOf(char32_t letter);
    void ShapeRun(std::string_view text, size_t from, size_t to, float scale, TextLine& line);
};

// The letter at a place of a text, which then stands behind it.
char32_t NextLetter(std::string_view text, size_t& at);

}  // namespace keepfront
