/*
 * Writes a number in base 35 with a fixed length, the highest digit first, and reads it back.
 * FormatValue comes before encoding when a number may be negative or too large for six digits.
 */
#include "framework/util/CustomTextNumberConverter.h"

namespace keepfront {

// The remainder is taken before the sign is dropped, so even the lowest int32 has a positive
// counterpart.
int32_t CustomTextNumberConverter::FormatValue(int32_t value) { return std::abs(value % MAXIMUM_SUPPORTED); }

std::string CustomTextNumberConverter::EncodeIntToString(int32_t value) {
    if (value < 0) throw std::invalid_argument("Cannot encode negative integer values.");
    std::string text;
    // 36 gives "B" for the remainder 1, then "B" for the 1 that is left; padding with the zero
    // digit "A" makes it "AAAABB". Zero skips the loop and is all padding.
    for (; value > 0; value /= CHARSET_LENGTH) text.insert(text.begin(), CHARSET[value % CHARSET_LENGTH]);
    if (text.size() < ENCODING_LENGTH) text.insert(0, ENCODING_LENGTH - text.size(), CHARSET[0]);
    return text;
}

int32_t CustomTextNumberConverter::DecodeStringToInt(std::string_view text) {
    if (text.size() != ENCODING_LENGTH)
        throw std::invalid_argument(
            fmt::format("Encoded string must have exactly {0} characters.", ENCODING_LENGTH));
    int32_t value = 0;
    for (char character : text) {
        size_t digit = CHARSET.find(character);
        if (digit == std::string_view::npos)
            throw std::invalid_argument("Invalid character in encoded string.");
        // Six digits reach at most 1838265624, so this cannot overflow.
        value = value * CHARSET_LENGTH + static_cast<int32_t>(digit);
    }
    return value;
}

}  // namespace keepfront
