/*
 * Cuts the text of an effect into its parts without knowing what a word means. EffectLine parts
 * whom from the rest at the colon and the rest at its blanks; EffectWord then takes each piece
 * apart. Views into the given text are kept, so it must outlive them.
 */
#include "game/data/effects/EffectLine.h"

#include "engine/core/Math.h"

namespace keepfront {

static std::string_view Trim(std::string_view text) {
    while (text.starts_with(' ')) text.remove_prefix(1);
    while (text.ends_with(' ')) text.remove_suffix(1);
    return text;
}

// Splits where no bracket is open.
static std::vector<std::string_view> Split(std::string_view text, char at) {
    std::vector<std::string_view> parts;
    int open = 0;
    size_t begin = 0;
    // Goes one step past the end to close the last part. Empty parts are dropped, so doubled
    // blanks do not matter.
    for (size_t i = 0; i <= text.size(); i++) {
        if (i < text.size() && text[i] == '(') open++;
        if (i < text.size() && text[i] == ')') open--;
        if (i < text.size() && (text[i] != at || open > 0)) continue;
        if (auto part = Trim(text.substr(begin, i - begin)); !part.empty()) parts.push_back(part);
        begin = i + 1;
    }
    return parts;
}

EffectWord::EffectWord(std::string_view text) {
    // Only events count: the slash in supply/r+5 belongs to the name.
    if (size_t slash = text.find('/'); text.starts_with('@') && slash != text.npos) {
        every = static_cast<int32_t>(ReadNumber(text.substr(slash + 1)).value_or(0));
        text = text.substr(0, slash);
    }
    // The amount is cut off before the brackets are looked for, as they must stand at the end. A
    // sign inside brackets is no amount.
    if (size_t sign = text.find_last_of("+-"); sign != text.npos && text.find(')', sign) == text.npos) {
        std::string_view number = text.substr(sign);
        if (number.ends_with('%')) {
            isPercentage = true;
            number.remove_suffix(1);
        }
        amount = ReadNumber(number);
        if (amount) text = text.substr(0, sign);
    }
    if (size_t bracket = text.find('('); bracket != text.npos && text.ends_with(')')) {
        arguments = Split(text.substr(bracket + 1, text.size() - bracket - 2), ',');
        text = text.substr(0, bracket);
    }
    name = text;
    if (!arguments.empty()) name += "()";
}

EffectLine::EffectLine(std::string_view text) {
    std::vector<std::string_view> sides = Split(text, ':');
    // Leaves words empty, which readers take as no effect.
    if (sides.empty() || sides.size() > 2) return;
    if (sides.size() == 2) whom = sides[0];
    std::vector<std::string_view> parts = Split(sides.back(), ' ');
    for (size_t i = 0; i < parts.size(); i++) {
        // Takes two parts as one word: "per beside(CB01)" gets the name "per beside()".
        bool isScale = parts[i] == "per" && i + 1 < parts.size();
        words.emplace_back(parts[isScale ? ++i : i]);
        if (isScale) words.back().name.insert(0, "per ");
    }
}

}  // namespace keepfront
