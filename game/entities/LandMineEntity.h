#pragma once

#include "game/data/BulletData.h"
#include "game/entities/GameEntity.h"

namespace keepfront {

class BulletEntity;

// Lies where a bullet has fallen and bursts under the first foe.
class LandMineEntity : public GameEntity {
public:
    bool IsPinnedTrigger = false;
    float PinnedSpeedModifier = 0;  // percent
    float PinnedTimeLength = 0;     // seconds

    virtual void SetData(BulletEntity& bullet) = 0;

    const std::string& GetEntityType() const override { return entityType; }
    bool IsBuildingEntity() const override { return true; }

protected:
    std::string entityType;
};

}  // namespace keepfront
