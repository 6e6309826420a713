#pragma once

#include "engine/core/Fields.h"
#include "engine/text/Font.h"
#include "engine/text/Icons.h"

namespace keepfront {

// How a text looks. content/ui/styles.json names those of the game. A <style> tag within a text takes what
// the style says: its colour, its typeface.
struct TextStyle {
    std::string font, boldFont;
    float size = 0;           // in units
    float tracking = 0;       // more room between letters, as a part of the size
    float lineHeight = 0;     // as a part of the size
    Color color{0, 0, 0, 0};  // transparent: as its surroundings
    FIELDS(font, boldFont, size, tracking, lineHeight, color)

    static const TextStyle& Find(const std::string& name);
};

// A text with tags, ready to be laid into lines of any width. All measures are parts of its size.
class TextBlock {
public:
    struct Item {
        const Letter* letter = nullptr;  // or an icon, or the end of a line
        const Icon* icon = nullptr;
        float advance = 0, shift = 0, rise = 0, scale = 1;
        Color color{0, 0, 0, 0};
        bool isSpace = false, endsLine = false;
        bool mayBreak = false;    // the next line may begin behind it
        bool isBadBreak = false;  // but only where it can't elsewhere
        bool isSign = false;      // of Chinese
    };
    struct Line {
        size_t first = 0, end = 0;
        float width = 0;
    };

    void SetText(std::string_view text, const TextStyle& style);
    // Nothing more than `most` lines; what is left out ends in dots.
    void Wrap(float width, size_t most = ~size_t(0));

    const std::vector<Item>& Items() const { return items; }
    const std::vector<Line>& Lines() const { return lines; }
    float Width() const;
    float CapHeight() const { return capHeight; }
    int CharacterCount() const;

private:
    std::vector<Item> items;
    std::vector<Line> lines;
    float capHeight = 0.7f, tracking = 0;
    Font* font = nullptr;

    struct Word {
        int letters = 0;
        char32_t last = 0;
        bool StaysWithTheNext() const;
    };
    Word word;  // that the text has come to

    struct Manner;
    void Add(std::string_view text, const Manner& manner);
    void AddIcon(const std::string& name, const Manner& manner);
    float WidthOf(size_t first, size_t end) const;
    void KeepCompany(Line& previous, Line& last) const;
    void EndWithDots(Line& line, float width);
};

}  // namespace keepfront
