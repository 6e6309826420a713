#pragma once

#include "framework/pool/IPoolable.h"
#include "game/data/BulletData.h"
#include "game/entities/GameEntity.h"
#include "game/rules/GameEffectValue.h"

namespace keepfront {

class BulletEntity;

// Does the damage of a shot, a mine or a burst: to whom it was meant for, and to others around.
class AreaOfEffect : public GameEntity, public IPoolable {
public:
    Event<ITargetTransform*, GameEntity*> OnSpawn;    // its target and its source, when the damage is done
    Event<GameEntity&, float, GameEntity*> OnDamage;  // whom, how much, its source

    const AreaOfEffectData* data = nullptr;
    GameEffectValue size, damage, damageRate;
    int32_t maxTarget = 0;

    virtual void SetData(const AreaOfEffectData& data) = 0;
    virtual void CopyDataFrom(const AreaOfEffect& other) = 0;
    virtual void SetCopyCount(int32_t count) = 0;
    // The target only counts until the area has done its work.
    virtual void SetSourceEntity(GameEntity* source, ITargetTransform* target) = 0;
    virtual void InitializeAndProcessEffect() = 0;
};

}  // namespace keepfront
