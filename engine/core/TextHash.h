#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace keepfront {

std::u16string ToUtf16(std::string_view utf8);

// The one hash of texts whose value is stored or shown. It runs over UTF-16 units and wraps at 32 bits.
constexpr int32_t TextHash(std::u16string_view text) {
    uint32_t even = 5381, odd = 5381;
    for (size_t i = 0; i < text.size() && text[i]; i += 2) {
        even = even * 33 ^ text[i];
        if (i + 1 == text.size() || !text[i + 1]) break;
        odd = odd * 33 ^ text[i + 1];
    }
    return static_cast<int32_t>(even + odd * 1566083941u);
}
inline int32_t TextHash(std::string_view utf8) { return TextHash(std::u16string_view(ToUtf16(utf8))); }

}  // namespace keepfront
