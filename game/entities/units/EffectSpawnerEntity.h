/*
 * Gives a character an optional area effect for its death, and passes each death on as one with
 * the path unfinished; one at the headquarters still counts as finished.
 */
#pragma once

#include "game/data/fighters/BulletData.h"
#include "game/entities/units/CharacterEntity.h"

namespace keepfront {

// A unit that bursts when it dies.
class EffectSpawnerEntity : public CharacterEntity {
public:
    EffectSpawnerEntity();

    std::optional<AreaOfEffectData> onDieAoEData;
    FIELDS_OF(CharacterEntity, onDieAoEData)

    void Dead(GameEntity* sourceEntity, bool) override { CharacterEntity::Dead(sourceEntity, false); }

private:
    void SpawnAreaOfEffect();
};

}  // namespace keepfront
