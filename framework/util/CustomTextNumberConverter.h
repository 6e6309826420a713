#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace keepfront {

// The six characters in which a player reads a run's seed, and back.
class CustomTextNumberConverter {
public:
    static constexpr std::string_view CHARSET = "ABCDEFGHIJKLMNOPQRSTUVWXYZ123456789";
    static constexpr int32_t CHARSET_LENGTH = 35;
    static constexpr int32_t ENCODING_LENGTH = 6;
    static constexpr int32_t MAXIMUM_SUPPORTED = 1838265625;  // 35 to the power of 6

    // Brings any number into the range that six characters hold.
    static int32_t FormatValue(int32_t value);
    static std::string EncodeIntToString(int32_t value);
    static int32_t DecodeStringToInt(std::string_view text);
};

}  // namespace keepfront
