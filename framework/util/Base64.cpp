/*
 * Turns bytes into Base64 text and back, three bytes to four letters at a time, through a 24-bit
 * number. Decoding uses a reverse table computed from the same alphabet, so the two directions
 * cannot drift apart.
 */
#include "framework/util/Base64.h"

namespace keepfront {

static constexpr std::string_view Alphabet =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

// Letter to number; -1 marks every byte outside the alphabet, "=" included.
static constexpr auto Values = [] {
    std::array<int8_t, 256> values;
    values.fill(-1);
    for (size_t i = 0; i < Alphabet.size(); i++) values[static_cast<uint8_t>(Alphabet[i])] = int8_t(i);
    return values;
}();

std::string ToBase64(std::string_view bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (size_t i = 0; i < bytes.size(); i += 3) {
        uint32_t three = 0;
        // Bytes past the end count as zero: "M" becomes 0x4D0000, whose four letters are "TQAA".
        for (size_t k = i; k < i + 3; k++) three = three << 8 | (k < bytes.size() ? uint8_t(bytes[k]) : 0);
        for (int shift = 18; shift >= 0; shift -= 6) text += Alphabet[three >> shift & 63];
    }
    // Overwrites the letters that stand for no byte: one byte gives (3 - 1) % 3 = 2, so "TQAA"
    // ends as "TQ==".
    for (size_t missing = (3 - bytes.size() % 3) % 3; missing > 0; missing--)
        text[text.size() - missing] = '=';
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    if (text.size() % 4 != 0) return {};
    size_t missing = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3);
    for (size_t i = 0; i < text.size(); i += 4) {
        uint32_t three = 0;
        for (size_t k = i; k < i + 4; k++) {
            // Only the padding counted above is read as zero. An "=" further forward finds -1 and
            // fails the whole text.
            int value = k < text.size() - missing ? Values[uint8_t(text[k])] : 0;
            if (value < 0) return {};
            three = three << 6 | uint32_t(value);
        }
        for (int shift : {16, 8, 0}) bytes += char(three >> shift & 255);
    }
    // The last group always adds three bytes; those that came from padding go again.
    bytes.erase(bytes.size() - missing);
    return bytes;
}

}  // namespace keepfront
