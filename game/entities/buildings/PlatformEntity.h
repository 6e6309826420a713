/*
 * Declares a tower that can carry another platform, and so on upwards, with each one adding its
 * height to that of those above it.
 */
#pragma once

#include "game/board/IPlatform.h"
#include "game/entities/buildings/TowerEntity.h"

namespace keepfront {

class PlatformEntity : public TowerEntity, public IPlatform {
public:
    int32_t heightOffset = 1;  // in steps
    FIELDS_OF(TowerEntity, heightOffset)

    int32_t HeightOffset() const override {
        return heightOffset + (childPlatform ? childPlatform->HeightOffset() : 0);
    }
    void AddOtherPlatform(IPlatform& platform) override;
    void UpdateWorldPosition(const GlobalizedTilePos& tile) override;

private:
    // Null on the topmost one, where the sum ends.
    Ref<IPlatform> childPlatform;
};

}  // namespace keepfront
