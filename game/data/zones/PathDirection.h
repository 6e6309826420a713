#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// A step on the board. North is toward smaller Y.
ENUM(PathDirection, none, north, south, east, west)

constexpr PathDirection Opposite(PathDirection direction) {
    switch (direction) {
        case PathDirection::north:
            return PathDirection::south;
        case PathDirection::south:
            return PathDirection::north;
        case PathDirection::east:
            return PathDirection::west;
        case PathDirection::west:
            return PathDirection::east;
        default:
            return PathDirection::none;
    }
}

}  // namespace keepfront
