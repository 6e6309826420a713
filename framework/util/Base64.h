#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace keepfront {

// In the standard alphabet, with "=" at the end and without line breaks.
std::string ToBase64(std::string_view bytes);

// Nothing when the text is anything else.
std::optional<std::string> FromBase64(std::string_view text);

}  // namespace keepfront
