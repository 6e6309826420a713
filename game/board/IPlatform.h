#pragma once

#include "game/board/places/GlobalizedTilePos.h"

namespace keepfront {

// What raises the tile on which it stands, and leaves it free for others.
class IPlatform {
public:
    virtual ~IPlatform() = default;

    // Together with the platforms on top of it.
    virtual int32_t HeightOffset() const = 0;
    virtual void AddOtherPlatform(IPlatform& platform) = 0;
    // Puts it and those on top of it into their places.
    virtual void UpdateWorldPosition(const GlobalizedTilePos& tile) = 0;
};

}  // namespace keepfront
