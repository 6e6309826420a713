#pragma once

#include "game/data/fighters/BulletData.h"
#include "game/entities/units/CharacterEntity.h"

namespace keepfront {

// A unit that bursts when it dies.
class EffectSpawnerEntity final : public CharacterEntity {
public:
    std::optional<AreaOfEffectData> onDieAoEData;
    FIELDS_OF(CharacterEntity, onDieAoEData)

    void EntityInit() override;
    void Dead(GameEntity* sourceEntity, bool isPathDone) override;

private:
    bool aoeSpawned = false;  // in this life

    void SpawnAreaOfEffect();
};

}  // namespace keepfront
