#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace keepfront {

// dmg+20%, supply/r+5, @RoundBegin/3, send(F2V_Tank, 1), per beside(CB01)
struct EffectWord {
    std::string name;  // "send()" when something stands in brackets, "@RoundBegin", "per wave()"
    std::vector<std::string_view> arguments;
    std::optional<double> amount;
    bool isPercentage = false;
    std::optional<int32_t> every;  // 3, where each third event counts

    explicit EffectWord(std::string_view text);
};

// An effect as designers write it in one line, word by word:
//
//     "CB01: rate+15% per beside(CB01)"
//
// Whom it reaches, what it does, when and how often. It refers to the text that it was read from.
struct EffectLine {
    std::string_view whom;          // empty: whoever has it
    std::vector<EffectWord> words;  // what it does comes first; none: the text is no effect

    explicit EffectLine(std::string_view text);
};

}  // namespace keepfront
