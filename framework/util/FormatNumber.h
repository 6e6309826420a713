#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace keepfront {

// As wide as a plus, and no line ends behind it.
constexpr const char* Minus = "\u2212";

// How a language writes numbers.
struct Culture {
    std::string_view groupSeparator = ",", decimalSeparator = ".";

    // By a locale's code: "en", "pt-BR".
    static Culture Of(std::string_view localeCode);
};

// Numbers as the player reads them: from `limit` on in thousands, "123K".
class FormatNumber {
public:
    static std::string FormatLongByK(int64_t value, int32_t limit);
    static std::string FormatIntByK(int32_t value, int32_t limit) { return FormatLongByK(value, limit); }
    static std::string FormatFloatByK(float value, int32_t limit);

    // "1,234,567", or "−1,234,567.00".
    static std::string FormatLongNumber(float number, const Culture& culture, bool withDecimals);
    // "12", or "0.25": without more digits than it needs, and two behind the point at most.
    static std::string FormatShort(double number, const Culture& culture);
};

}  // namespace keepfront
