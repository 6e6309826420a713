/*
 * Decodes UTF-8 into the UTF-16 units that the hash of texts runs over, putting U+FFFD where a
 * sequence is broken, so that bad input never stops it.
 */
#include "engine/core/TextHash.h"

namespace keepfront {

std::u16string ToUtf16(std::string_view utf8) {
    std::u16string text;
    text.reserve(utf8.size());
    for (size_t i = 0; i < utf8.size();) {
        auto first = static_cast<uint8_t>(utf8[i]);
        int more = first < 0x80 ? 0 : first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : -1;
        char32_t point = more <= 0 ? first : first & (0x3F >> more);
        bool whole = more >= 0 && i + more < utf8.size();
        for (int k = 1; whole && k <= more; k++) {
            auto next = static_cast<uint8_t>(utf8[i + k]);
            whole = (next & 0xC0) == 0x80;
            point = point << 6 | (next & 0x3F);
        }
        if (!whole) point = 0xFFFD;
        // A broken sequence costs one byte only, and the next is tried as a beginning: E2 41 gives
        // U+FFFD and then A.
        i += whole ? more + 1 : 1;
        if (point >= 0x10000) {
            text += static_cast<char16_t>(0xD800 + ((point - 0x10000) >> 10));
            text += static_cast<char16_t>(0xDC00 + ((point - 0x10000) & 0x3FF));
        } else {
            text += static_cast<char16_t>(point);
        }
    }
    return text;
}

}  // namespace keepfront
