#pragma once

#include "game/board/places/GlobalizedTilePos.h"

#include <array>
#include <vector>

namespace keepfront {

class Zone;

// How a zone meets its neighbours, side by side, as it is turned now.
class ZoneFit {
public:
    explicit ZoneFit(const Zone& zone);

    // A road that runs against a height, or misses one that comes from there.
    int32_t GetNbInvalidSide() const;
    // Roads that meet, or heights that do.
    int32_t GetNbSideConnected() const;
    // The neighbours' tiles from which a road goes on in this zone.
    std::vector<int32_t> GetConnectedPathExitKeyFromThisZone() const;

private:
    // The tile in the middle of a side, and the one that it faces.
    struct Side {
        bool isPath, isFacingPath;
        int32_t height, facingHeight;
        GlobalizedTilePos facing;
    };
    std::array<Side, 4> sides;
};

}  // namespace keepfront
