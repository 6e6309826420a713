#pragma once

#include "game/entities/TowerEntity.h"

namespace keepfront {

// Raises the tile on which it stands, and leaves it free for others.
class PlatformEntity : public TowerEntity {
public:
    // In steps, together with the platforms on top of it.
    virtual int32_t HeightOffset() const = 0;
    virtual void AddOtherPlatform(PlatformEntity& platform) = 0;
    // Puts it and those on top of it into their places.
    virtual void UpdateWorldPosition(const GlobalizedTilePos& tile) = 0;
};

}  // namespace keepfront
