#pragma once

#include "game/data/zones/GridPos.h"

namespace keepfront {

// A zone's cell on the board. The headquarters stands in (0, 0).
struct NormalizedZonePos : GridPos<NormalizedZonePos> {
    using GridPos::GridPos;

    static constexpr int32_t CENTER_OF_UNIVERSE_KEY = GLOBAL_OFFSET;
};

}  // namespace keepfront
