#pragma once

#include "game/board/paths/TilePath.h"

#include <span>

namespace keepfront {

// A way may cross itself now and then, but never follow a road twice, in whichever direction.
struct Crossings {
    static constexpr int32_t ALLOWED_CROSSPATH_COUNT = 2;
    int32_t left = ALLOWED_CROSSPATH_COUNT;

    // Whether a way over these tiles may step onto one more. Each crossing on that tile is used up, also when
    // the answer is no: whoever searches restores the count on the way back.
    bool Allow(std::span<const TilePathDot> way, const GlobalizedTilePos& tile, PathDirection direction) {
        for (const TilePathDot& dot : way) {
            if (dot.Pos != tile) continue;
            if (dot.Direction == direction || dot.Direction == Opposite(direction)) return false;
            if (left == 0) return false;
            left--;
        }
        return true;
    }
};

}  // namespace keepfront
