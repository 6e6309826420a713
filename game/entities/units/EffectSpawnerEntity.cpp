/*
 * Hangs a burst on the unit's own OnDead, so it goes off whatever the cause of death.
 */
#include "game/entities/units/EffectSpawnerEntity.h"

#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/WeaponSlot.h"

namespace keepfront {

COMPONENT(EffectSpawnerEntity)

EffectSpawnerEntity::EffectSpawnerEntity() {
    // Added once for each object and not for each life, so a unit from the pool bursts just once.
    OnDead.Add([this](CharacterEntity&, GameEntity*) { SpawnAreaOfEffect(); });
}

void EffectSpawnerEntity::SpawnAreaOfEffect() {
    // Without data the unit dies quietly.
    if (!onDieAoEData) return;
    AreaOfEffect::Burst(*this, onDieAoEData->aoEPoolDataId, [this](AreaOfEffect& area) {
        area.SetSourceEntity(*this, nullptr, TargetTransform(GetTransform()));
        area.SetData(*onDieAoEData);
    });
}

}  // namespace keepfront
