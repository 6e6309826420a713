#include "game/entities/units/EffectSpawnerEntity.h"

#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/WeaponSlot.h"

namespace keepfront {

COMPONENT(EffectSpawnerEntity)

void EffectSpawnerEntity::EntityInit() {
    CharacterEntity::EntityInit();
    aoeSpawned = false;
}

void EffectSpawnerEntity::Dead(GameEntity* sourceEntity, bool) {
    CharacterEntity::Dead(sourceEntity, false);
    if (onDieAoEData && !std::exchange(aoeSpawned, true)) SpawnAreaOfEffect();
}

void EffectSpawnerEntity::SpawnAreaOfEffect() {
    AreaOfEffect::Burst(*this, onDieAoEData->aoEPoolDataId, [this](AreaOfEffect& area) {
        area.SetSourceEntity(*this, nullptr, TargetTransform(GetTransform()));
        area.SetData(*onDieAoEData);
    });
}

}  // namespace keepfront
