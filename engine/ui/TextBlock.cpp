/*
 * Turns a text with tags into a flat list of items and lays these into lines. SetText walks the
 * text with a stack of manners, and Add and AddIcon append items in the topmost one, marking where
 * a line may break. Wrap then reads only the items and their marks, so it needs SetText before it.
 * Lines are half-open ranges of indices into the items, which is why every later step only moves
 * their borders.
 */
#include "engine/ui/TextBlock.h"

#include "engine/core/Colors.h"
#include "engine/core/ProcessState.h"
#include "engine/ui/Looks.h"

#include <charconv>

namespace keepfront {

struct TextStyles : Looks<TextStyle> {
    TextStyles() : Looks("ui/styles.json") {}
};

const TextStyle& TextStyle::Find(const std::string& name) {
    static ProcessState<TextStyles> styles;
    return styles->Find(name);
}

// As long as nobody names others, these lend it the signs that it lacks.
static Font* FindFont(const std::string& name) {
    Font* font = Assets::Load<Font>(name);
    // The fallbacks are written into the font itself, and a font that has some already keeps them.
    if (font && font->fallbacks.empty())
        font->fallbacks = {name.find("Bold") != name.npos ? "NotoSansCJK-Bold.2" : "NotoSansCJK-Regular.2"};
    return font;
}

// -- tags ------------------------------------------------------------------------------

// How letters look at one place of the text.
struct TextBlock::Manner {
    Font* font;
    float scale = 1;
    Color color{0, 0, 0, 0};
    bool isWhole = false;  // stays on one line
    std::string tag;       // that began it
};

static std::optional<Color> ReadColor(const std::string& text) {
    if (text.starts_with('#') && (text.size() == 7 || text.size() == 9)) {
        uint32_t value = static_cast<uint32_t>(std::strtoul(text.c_str() + 1, nullptr, 16));
        // Six digits bring no alpha, so a full one is appended: "#FF8000" becomes 0xFF8000FF.
        if (text.size() == 7) value = value << 8 | 0xFF;
        return Color{(value >> 24) / 255.0f, (value >> 16 & 255) / 255.0f, (value >> 8 & 255) / 255.0f,
                     (value & 255) / 255.0f};
    }
    return NamedColor(text);
}

// Without a font the text stays empty: items and lines are cleared before the font is looked up.
void TextBlock::SetText(std::string_view text, const TextStyle& style) {
    items.clear();
    lines.clear();
    word = {};
    tracking = style.tracking;
    font = FindFont(style.font);
    if (!font) return;
    capHeight = font->CapHeight();
    Font* bold = style.boldFont.empty() ? font : FindFont(style.boldFont);
    // The lowest manner has no tag and is never taken away, so back() is valid throughout the
    // loop.
    std::vector<Manner> manners{{.font = font}};
    while (!text.empty()) {
        size_t open = text.find_first_of("<\n"), close = text.find('>', open == text.npos ? 0 : open);
        Add(text.substr(0, open), manners.back());
        if (open == text.npos) break;
        if (text[open] == '\n') {
            // A number at the end of one line has no hold on the first word of the next.
            word = {};
            items.push_back({.endsLine = true});
            text.remove_prefix(open + 1);
            continue;
        }
        std::string tag(text.substr(open + 1, close == text.npos ? 0 : close - open - 1));
        size_t equals = tag.find('=');
        std::string name = tag.substr(0, equals), value = equals == tag.npos ? "" : tag.substr(equals + 1);
        std::erase(value, '"');
        text.remove_prefix(close == text.npos ? open + 1 : close + 1);
        Manner next = manners.back();
        next.tag = name;
        if (name == "br") {
            word = {};
            items.push_back({.endsLine = true});
            continue;
        }
        if (name == "sprite") {
            AddIcon(value, manners.back());
            continue;
        }
        if (name.starts_with('/')) {
            // Searches from the innermost tag outward and leaves out the lowest manner. A closing
            // tag that matches nothing is dropped.
            auto begun = std::find_if(manners.rbegin(), manners.rend() - 1,
                                      [&](const Manner& one) { return one.tag == name.substr(1); });
            // Whatever was opened within the closed tag ends with it: after "<b><color=red>x</b>"
            // both the colour and the bold are gone. The base of a reverse iterator lies one
            // behind its element, hence the minus one.
            if (begun != manners.rend() - 1) manners.erase(begun.base() - 1, manners.end());
            continue;
        }
        if (name == "b") {
            next.font = bold;
        } else if (name == "nobr") {
            next.isWhole = true;
        } else if (name == "size") {
            float size = 0;
            std::from_chars(value.data(), value.data() + value.size(), size);
            // The new scale replaces the outer one instead of multiplying it. "50%" gives 0.5, and
            // so does 24 in a style of size 48; a style without a size leaves plain numbers at 1.
            next.scale = value.ends_with('%') ? size / 100 : style.size > 0 ? size / style.size : 1;
        } else if (name == "color") {
            if (auto color = ReadColor(value)) next.color = *color;
        } else if (name == "style") {
            const TextStyle& inner = TextStyle::Find(value);
            if (!inner.font.empty()) next.font = FindFont(inner.font);
            // A transparent colour means that the style names none, so the surrounding one stays.
            if (inner.color.a > 0) next.color = inner.color;
        } else {
            // An unknown name is shown as it was written, in the manner around it, so "<3 men>"
            // stays readable.
            Add("<", manners.back());  // no tag at all
            Add(tag, manners.back());
            Add(">", manners.back());
            continue;
        }
        manners.push_back(next);
    }
}

// -- letters -----------------------------------------------------------------------------

// Lines may break between the signs of Chinese, but some never begin a line, and others never end one.
static bool IsSign(char32_t letter) {
    return (letter >= 0x2E80 && letter <= 0x9FFF) || (letter >= 0xF900 && letter <= 0xFAFF) ||
           (letter >= 0xFF00 && letter <= 0xFFEF);
}
static bool BeginsNoLine(char32_t letter) {
    return std::u32string_view(U"，。！？：；、）」』】》”’％,.!?:;)]%").find(letter) !=
           std::u32string_view::npos;
}
static bool EndsNoLine(char32_t letter) {
    return std::u32string_view(U"（「『【《“‘([").find(letter) != std::u32string_view::npos;
}

static bool IsDigit(char32_t letter) { return letter >= '0' && letter <= '9'; }
static bool IsLetter(char32_t letter) {
    constexpr char32_t FirstBeyondAscii = 0xC0, LastOfAlphabets = 0x1FFF;
    // The test for ASCII comes first because isalpha is only defined for the values of an unsigned
    // char. The signs × and ÷ stand among the accented letters of Latin and have to be taken out.
    return (letter < 0x80 && std::isalpha(static_cast<int>(letter))) ||
           (letter >= FirstBeyondAscii && letter <= LastOfAlphabets && letter != U'×' && letter != U'÷');
}

// A number belongs to what it counts, and a line doesn't end in "a" or "z".
bool TextBlock::Word::StaysWithTheNext() const { return IsDigit(last) || (letters == 1 && IsLetter(last)); }

// Appends one item for each shaped letter. The current word is kept in a member and not here, so a
// number in bold still holds on to the plain word behind it.
void TextBlock::Add(std::string_view text, const Manner& manner) {
    if (text.empty()) return;
    TextLine shaped = manner.font->Shape(text);
    float pen = 0;
    char32_t before = ' ';
    for (const PlacedLetter& one : shaped.letters) {
        size_t at = one.text;
        // NextLetter moves the position past the letter that it reads; the one after is read
        // through a copy, and stays 0 at the end of the run.
        char32_t letter = NextLetter(text, at), next = 0;
        if (at < text.size()) {
            size_t behind = at;
            next = NextLetter(text, behind);
        }
        // The shift is how far the shaped place lies from the sum of the advances before it. That
        // sum leaves out tracking and scale, as the shaped places do.
        Item item{.letter = one.letter,
                  .advance = (one.advance + tracking) * manner.scale,
                  .shift = (one.pen - pen) * manner.scale,
                  .rise = one.rise * manner.scale,
                  .scale = one.scale * manner.scale,
                  .color = manner.color,
                  .isSpace = letter == ' ',
                  .isSign = IsSign(letter)};
        // As next is 0 at the end of a run, no break between signs falls where a tag cuts the
        // text.
        bool signs = (IsSign(letter) || IsSign(next)) && next && !BeginsNoLine(next) && !EndsNoLine(letter);
        // A space before a closing mark is no gap, or the mark would begin the next line.
        bool isGap = item.isSpace && !BeginsNoLine(next);
        bool isHyphen = letter == '-' && before != ' ' && !IsDigit(before);  // no minus, and no "2.5-fold"
        before = letter;
        item.mayBreak = !manner.isWhole && (isGap || isHyphen || signs);
        // Must come before the word is renewed, since a space empties it. In "5 towers" the word
        // at the space is still "5", so this break is a bad one.
        item.isBadBreak = isGap && word.StaysWithTheNext();
        word = item.isSpace ? Word() : Word{word.letters + 1, letter};
        items.push_back(item);
        pen += one.advance;
    }
}

void TextBlock::AddIcon(const std::string& name, const Manner& manner) {
    const Icon* icon = Icon::Find(name);
    if (!icon) return;
    word = {};
    constexpr float Size = 1.1f;  // a little taller than the letters beside it
    // Brings the icon to 1.1 of the text's size: one 44 high and 88 wide gets a scale of 0.025 and
    // an advance of 2.2.
    float scale = Size * manner.scale / icon->size.y;
    // The rise centres the icon on the capitals: where these are 0.7 high, it is -0.2. With
    // mayBreak left false, no line breaks right behind an icon.
    items.push_back({.icon = icon,
                     .advance = icon->size.x * scale,
                     .rise = (capHeight - Size) / 2 * manner.scale,
                     .scale = scale,
                     .color = manner.color});
}

// -- lines -------------------------------------------------------------------------------

void TextBlock::Wrap(float width, size_t most) {
    // Lets a text fit into exactly the width that was measured for it, in spite of rounding.
    constexpr float Grain = 1e-3f;
    lines.clear();
    Line line;
    float pen = 0, seen = 0;  // up to the last letter that can be seen
    struct Break {
        size_t at = 0;
        float seen = 0;
    } good, bad;
    auto end = [&](size_t at, float length) {
        line.end = at;
        line.width = length;
        lines.push_back(line);
        line = {.first = at};
        pen = seen = 0;
    };
    for (size_t i = 0; i < items.size(); i++) {
        const Item& item = items[i];
        if (item.endsLine) {
            // The item that ends a line belongs to that line, so the next begins behind it.
            end(i + 1, seen);
            continue;
        }
        pen += item.advance;
        // Spaces at the end don't count for the width, nor does the tracking behind the last
        // letter. Icons have no tracking to take off.
        if (!item.isSpace) seen = pen - (item.letter ? tracking * item.scale : 0);
        // A bad break is used only if this line has no good one. Breaks noted for earlier lines
        // are not erased; they lie at or before line.first and so fail the comparison.
        const Break last = good.at > line.first ? good : bad;
        if (seen > width + Grain && last.at > line.first) {
            end(last.at, last.seen);
            // The loop adds one, so the next item is the first of the new line, measured again
            // from zero.
            i = last.at - 1;
            continue;
        }
        // Noted only after the test above, so a break always lies behind an item that still
        // fitted.
        if (item.mayBreak) (item.isBadBreak ? bad : good) = {i + 1, seen};
    }
    // An empty text still gets one empty line, but a line end at the very end of the text opens no
    // further one.
    if (line.first < items.size() || lines.empty()) end(items.size(), seen);
    for (size_t i = 1; i < lines.size(); i++) KeepCompany(lines[i - 1], lines[i]);
    if (lines.size() > most) {
        lines.resize(std::max<size_t>(most, 1));
        EndWithDots(lines.back(), width);
    }
}

// Measures as Wrap does, without spaces at the end or the last tracking; the two must agree, or
// lines changed by KeepCompany get other widths than the rest.
float TextBlock::WidthOf(size_t first, size_t end) const {
    float pen = 0, seen = 0;
    for (size_t i = first; i < end; i++) {
        pen += items[i].advance;
        if (!items[i].isSpace && !items[i].endsLine)
            seen = pen - (items[i].letter ? tracking * items[i].scale : 0);
    }
    return seen;
}

// A single sign looks lost on the last line of Chinese: it gets two more from the one before.
void TextBlock::KeepCompany(Line& previous, Line& last) const {
    const std::span all(items);
    const bool isLast = last.end == items.size() || items[last.end - 1].endsLine;
    // Only the last line of a paragraph counts, and the line before must belong to the same
    // paragraph.
    if (!isLast || last.first == last.end || items[last.first - 1].endsLine) return;
    const auto line = all.subspan(last.first, last.end - last.first);
    // If no item but the final one allows a break, the line holds a single sign, perhaps with a
    // closing mark behind it.
    if (!line.front().isSign || std::ranges::any_of(line.first(line.size() - 1), &Item::mayBreak)) return;
    size_t begin = last.first;
    // Steps back over two places where a break is allowed, so marks move along with their sign.
    // With plain signs and a last line that begins at 10, it begins at 8 afterwards.
    for (int more = 2; more > 0 && --begin > previous.first;) more -= items[begin - 1].mayBreak;
    // Gives up rather than leave the line before with a single item or none.
    if (begin <= previous.first + 1) return;
    previous = {previous.first, begin, WidthOf(previous.first, begin)};
    last = {begin, last.end, WidthOf(begin, last.end)};
}

void TextBlock::EndWithDots(Line& line, float width) {
    TextLine dots = font->Shape("…");
    while (line.end > line.first && line.width + dots.width > width) line.width -= items[--line.end].advance;
    // The dots take the place of the first item behind the line, which keeps the line one unbroken
    // range. If nothing was left out there is no such item.
    if (line.end >= items.size() || dots.letters.empty()) return;
    items[line.end] = {.letter = dots.letters[0].letter, .advance = dots.width};
    line.end++;
    line.width += dots.width;
}

float TextBlock::Width() const {
    float most = 0;
    for (const Line& line : lines) most = std::max(most, line.width);
    return most;
}

int TextBlock::CharacterCount() const {
    // Spaces and icons count too; only the ends of lines don't.
    return static_cast<int>(std::ranges::count(items, false, &Item::endsLine));
}

}  // namespace keepfront
