#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace keepfront {

std::u16string ToUtf16(std::string_view utf8);

// The one hash of texts whose value is stored or shown. It runs over UTF-16 units and wraps at 32 bits.
int32_t TextHash(std::string_view utf8);

}  // namespace keepfront
