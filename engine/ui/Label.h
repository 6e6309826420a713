#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/TextBlock.h"

namespace keepfront {

ENUM(TextAlign, Left, Center, Right)
ENUM(TextVertical, Top, Middle, Bottom)
ENUM(TextOverflow, Overflow, Ellipsis, Truncate)

// Text on the interface, in a style of content/ui/styles.json ("title", "button", "number", "body" ...: font,
// size, tracking, line height), with tags: <style=name>, <size=75%>, <color=#FFBE45>, <b>,
// <sprite=threat>, <br>, <nobr>. What stands in "key" is read from the game's texts in the player's language,
// and again when that changes. The values in place of its {0}, {1} ... may be keys, too.
class Label : public Graphic {
public:
    const std::string& Text() const { return text; }
    void SetText(std::string value);
    void SetKey(std::string key, std::vector<std::string> values = {});
    void SetStyle(const std::string& name);
    const std::string& StyleName() const { return style; }
    float FontSize() const;
    void SetFontSize(float value);  // 0: the style's own
    void SetAlign(TextAlign value);

    // Only the first letters are seen: for texts that write themselves.
    void SetMaxVisibleCharacters(int value);
    int CharacterCount() const;  // without tags
    int LineCount() const;

    // What the text would take at this width; without one, on a single line.
    Vector2 PreferredSize(float width = 0) const override;

    void Fill(UiMesh& mesh) const override;

    FIELDS_OF(Graphic, text, key, style, fontSize, align, vertical, wraps, overflow, autoSize, minSize)
    ACTIONS(SetText)

protected:
    std::string text, key, style = "body";
    float fontSize = 0;
    TextAlign align = TextAlign::Left;
    TextVertical vertical = TextVertical::Middle;
    bool wraps = true;
    TextOverflow overflow = TextOverflow::Overflow;
    bool autoSize = false;  // shrinks to fit, not below minSize
    float minSize = 26;
    int maxVisible = std::numeric_limits<int>::max();

    void OnEnable() override;
    void OnDisable() override;

private:
    std::vector<std::string> values;
    mutable TextBlock block;
    mutable bool isRead = false;  // the block holds the text
    Subscription languageChange = 0;

    const TextStyle& Style() const;
    void Translate();
    void Read() const;
    void Changed();
    float FittingSize(const Vector2& room) const;
};

}  // namespace keepfront
