#pragma once

#include <array>
#include <string_view>

namespace keepfront {

// The kinds of zone to which a path of foes can lead.
struct NestZoneType {
    static constexpr std::string_view Zone = "Zone", Nest = "NestZone";
    static constexpr std::array<std::string_view, 2> Keys = {"", "Nest"};
};

}  // namespace keepfront
