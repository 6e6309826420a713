#pragma once

#include <cstdlib>
#include <string>

namespace keepfront {

// For the names of objects: "m2" is -2.
inline std::string CoordinateLabel(int32_t coordinate) {
    return (coordinate < 0 ? "m" : "") + std::to_string(std::abs(coordinate));
}

}  // namespace keepfront
