#pragma once

#include "game/entities/TowerEntity.h"

namespace keepfront {

// Raises the tile on which it stands, and leaves it free for others.
class PlatformEntity : public TowerEntity {
public:
    int32_t heightOffset = 1;  // in steps
    FIELDS_OF(TowerEntity, heightOffset)

    // Together with the platforms on top of it.
    int32_t HeightOffset() const {
        return heightOffset + (childPlatform ? childPlatform->HeightOffset() : 0);
    }
    void AddOtherPlatform(PlatformEntity& platform);
    // Puts it and those on top of it into their places.
    void UpdateWorldPosition(const GlobalizedTilePos& tile);

private:
    Ref<PlatformEntity> childPlatform;
};

}  // namespace keepfront
