/*
 * Turns numbers into display text, with separators chosen by language. The functions work on the
 * finished digits: fmt writes them plainly, then the point is replaced and group separators are
 * put in, so rounding is settled before any separator appears.
 */
#include "framework/util/FormatNumber.h"

namespace keepfront {

Culture Culture::Of(std::string_view localeCode) {
    // Only the first two letters count, in either case, so "de-AT" and "DE" are the same. Unlisted
    // languages get Culture's defaults.
    std::string language(localeCode.substr(0, 2));
    std::ranges::transform(language, language.begin(), [](char c) { return std::tolower(c); });
    if (language == "de" || language == "es" || language == "pt" || language == "nl") return {".", ","};
    // A narrow no-break space, which keeps a number from being split over two lines.
    if (language == "fr") return {"\u202F", ","};
    if (language == "ru" || language == "pl") return {"\u00A0", ","};
    return {};
}

// Halves go away from zero, and nothing is never negative.
static std::string Whole(double value) { return fmt::format("{:.0f}", std::round(value) + 0.0); }

std::string FormatNumber::FormatLongByK(int64_t value, int32_t limit) {
    // Integer division drops the rest: with a limit of 1000, 1999 gives "1K", whereas
    // FormatFloatByK rounds it to "2K".
    return value < limit ? fmt::format("{}", value) : fmt::format("{}K", value / 1000);
}

std::string FormatNumber::FormatFloatByK(float value, int32_t limit) {
    return value >= static_cast<float>(limit) ? Whole(value / 1000) + "K" : Whole(value);
}

std::string FormatNumber::FormatLongNumber(float number, const Culture& culture, bool withDecimals) {
    std::string text = withDecimals ? fmt::format("{:.2f}", number) : Whole(number);
    // The sign is set aside so that only digits are counted for the groups.
    const bool isNegative = text.starts_with('-');
    if (isNegative) text.erase(0, 1);
    size_t point = std::min(text.find('.'), text.size());
    if (point < text.size()) text.replace(point, 1, culture.decimalSeparator);
    // Goes from right to left, so positions still to come stay valid: 1234567 gets separators at 4
    // and then at 1, and stops there.
    for (size_t at = point; at > 3;) text.insert(at -= 3, culture.groupSeparator);
    return isNegative ? Minus + text : text;
}

std::string FormatNumber::FormatShort(double number, const Culture& culture) {
    // Rounds to hundredths, and "g" drops zeros at the end: 2.50 gives "2.5" and 3.004 gives "3".
    std::string text = fmt::format("{:g}", std::round(number * 100) / 100);
    if (size_t point = text.find('.'); point != text.npos) text.replace(point, 1, culture.decimalSeparator);
    return text;
}

}  // namespace keepfront
