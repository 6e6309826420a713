#include "ui/toolkit/Formatted.h"

#include "engine/core/Texts.h"
#include "framework/util/FormatNumber.h"

namespace keepfront {

std::string Formatted(std::string text, std::initializer_list<std::string> values) {
    std::string result;
    for (size_t i = 0; i < text.size(); i++) {
        size_t number = i + 2 < text.size() && text[i] == '{' && text[i + 2] == '}' ? text[i + 1] - '0' : 10;
        if (number > 9) {
            result += text[i];
        } else {
            if (number < values.size()) result += values.begin()[number];
            i += 2;
        }
    }
    return result;
}

std::string FormattedNumber(float value) {
    return FormatNumber::FormatLongNumber(value, Culture::Of(Texts::Language()), false);
}

int32_t PercentDone(int32_t done, int32_t total) {
    return done > 0 && total > 0 ? std::max(done * 100 / total, 1) : 0;
}

}  // namespace keepfront
