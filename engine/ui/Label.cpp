/*
 * Turns a tagged text, or the text found for a key, into quads for letters and icons. Setters
 * store a value and mark what it affects; the tags are read into the block later, when a
 * measurement or Fill needs them. The measuring methods and Fill share that block, and each Wrap
 * replaces its lines, so a method wraps before it reads them. The block reckons in units of the
 * font size: widths are divided by the size going in, and results multiplied by it coming out.
 */
#include "engine/ui/Label.h"

#include "engine/core/Texts.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

COMPONENT(Label)

void Label::OnEnable() {
    Graphic::OnEnable();
    // The language may have changed while the label was off and unsubscribed, so Translate also
    // runs at once. The handler holds this, so OnDisable has to remove it.
    languageChange = Texts::OnLanguageChange().Add([this] { Translate(); });
    Translate();
}

void Label::OnDisable() {
    Graphic::OnDisable();
    Texts::OnLanguageChange().Remove(languageChange);
}

void Label::Translate() {
    // Without a key the text stays as it is and the values are not used, but the label still
    // counts as changed.
    if (!key.empty()) text = Texts::Find(key);
    if (!key.empty() && !values.empty()) {
        std::vector<std::string> told;
        for (const std::string& value : values) told.push_back(Texts::Find(value));
        text = Formatted(text, told);
    }
    Changed();
}

void Label::Changed() {
    isRead = false;
    SetVerticesDirty();
    LayoutRebuilder::MarkLayoutForRebuild(GetRectTransform());
}

void Label::SetText(std::string value) {
    // Cleared even when the text is equal; otherwise the next change of language would write the
    // key's text over this one.
    key.clear();
    if (value == text) return;
    text = std::move(value);
    Changed();
}

void Label::SetKey(std::string newKey, std::vector<std::string> newValues) {
    key = std::move(newKey);
    values = std::move(newValues);
    Translate();
}

void Label::SetStyle(const std::string& name) {
    style = name;
    Changed();
}

void Label::SetFontSize(float value) {
    fontSize = value;
    Changed();
}

void Label::SetAlign(TextAlign value) {
    align = value;
    // Lines only move sideways within the rect, so the block and the layout stay as they are.
    SetVerticesDirty();
}

void Label::SetMaxVisibleCharacters(int value) {
    // Letters not yet shown still count when lines are wrapped, so a text that writes itself does
    // not shift or cause a new layout.
    if (std::exchange(maxVisible, value) != value) SetVerticesDirty();
}

const TextStyle& Label::Style() const { return TextStyle::Find(style); }
float Label::FontSize() const { return fontSize > 0 ? fontSize : Style().size; }

void Label::Read() const {
    if (!std::exchange(isRead, true)) block.SetText(text, Style());
}

int Label::CharacterCount() const {
    Read();
    return block.CharacterCount();
}

int Label::LineCount() const {
    Read();
    // A width of 260 at size 26 becomes 10. The 1e9 is as good as no limit.
    block.Wrap(wraps ? GetRectTransform().Size().x / FontSize() : 1e9f);
    return static_cast<int>(block.Lines().size());
}

Vector2 Label::PreferredSize(float width) const {
    Read();
    float size = FontSize();
    block.Wrap(wraps && width > 0 ? width / size : 1e9f);
    return Vector2(block.Width(), static_cast<float>(block.Lines().size()) * Style().lineHeight) * size;
}

// The largest size up to the own one in which everything has room.
float Label::FittingSize(const Vector2& room) const {
    float size = FontSize();
    auto fits = [&](float at) {
        block.Wrap(wraps ? room.x / at : 1e9f);
        // The room above the first line and below the last one may go.
        float height =
            (static_cast<float>(block.Lines().size() - 1) * Style().lineHeight + block.CapHeight()) * at;
        return block.Width() * at <= room.x + 0.5f && height <= room.y + 0.5f;
    };
    if (!autoSize || fits(size)) return size;
    float low = std::min(minSize, size), high = size;
    // Seven halvings narrow a span of 26 to 58 down to a quarter. In the end low is the last size
    // that fitted, or the lower bound if none did. The block is left with the lines of the last
    // try, so Fill has to wrap again.
    for (int i = 0; i < 7; i++) {
        float middle = (low + high) / 2;
        (fits(middle) ? low : high) = middle;
    }
    return low;
}

void Label::Fill(UiMesh& mesh) const {
    Read();
    Rect rect = GetRectTransform().GetRect();
    float size = FittingSize({rect.width, rect.height}), lineHeight = Style().lineHeight * size;
    if (size <= 0) return;
    size_t most = ~size_t(0);
    // Whole lines that have room, but at least one; the 0.01 keeps a quotient such as 2.9999 from
    // losing a line.
    if (overflow != TextOverflow::Overflow)
        most = wraps ? static_cast<size_t>(std::max(1.0f, std::floor(rect.height / lineHeight + 0.01f))) : 1;
    bool cuts = wraps || overflow != TextOverflow::Overflow;
    block.Wrap(cuts ? rect.width / size : 1e9f, most);

    // Capitals stand in the middle of their line.
    float height = static_cast<float>(block.Lines().size()) * lineHeight;
    float above = vertical == TextVertical::Top      ? 0
                  : vertical == TextVertical::Bottom ? rect.height - height
                                                     : (rect.height - height) / 2;
    // The baseline, with y pointing up. A rect from 0 to 100 with one centred line of height 24
    // and capitals 14 high gives 100 - 38 - 12 - 7 = 43, so capitals reach from 43 to 57, around
    // the middle.
    float y = rect.y + rect.height - above - lineHeight / 2 - block.CapHeight() * size / 2;
    // White means that no colour was chosen, and the style's steps in. The alpha is the label's
    // own either way, so fading works with both.
    Color plain = color == Color{1, 1, 1, color.a} && Style().color.a > 0 ? Style().color : color;
    plain.a = color.a;
    Vector2 sheet(Font::Letters().texture.width, Font::Letters().texture.height);
    int left = maxVisible;
    for (const TextBlock::Line& line : block.Lines()) {
        float room = rect.width - line.width * size;
        float x = rect.x + (align == TextAlign::Left ? 0 : align == TextAlign::Center ? room / 2 : room);
        for (size_t i = line.first; i < line.end; i++) {
            const TextBlock::Item& item = block.Items()[i];
            if (item.endsLine) continue;
            // An icon counts as one letter, a line end as none. Zero or less shows nothing.
            if (left-- <= 0) return;
            Rect picture = item.icon ? item.icon->picture : item.letter->picture;
            Rect place = item.icon ? Rect{0, 0, item.icon->size.x, item.icon->size.y} : item.letter->place;
            float scale = item.scale * size;
            place = {x + item.shift * size + place.x * scale, y + item.rise * size + place.y * scale,
                     place.width * scale, place.height * scale};
            // Moves on before the check for an empty picture, so a blank takes its room without a
            // quad.
            x += item.advance * size;
            if (picture.width <= 0) continue;
            // From pixels to fractions of the sheet, turned upside down: y 256 and height 64 on a
            // sheet 1024 high become 0.3125 and -0.0625.
            picture = {picture.x / sheet.x, (picture.y + picture.height) / sheet.y, picture.width / sheet.x,
                       -picture.height / sheet.y};
            Color ink = item.color.a > 0 ? item.color : plain;
            if (item.color.a > 0) ink.a *= color.a;
            mesh.AddQuad(place, picture, ink, UiInk::Letter);
        }
        y -= lineHeight;
    }
}

}  // namespace keepfront
