/*
 * Sends an effect to the place where a character spawns; OnDisable takes the handler off, so
 * enabling it again does not double the effect.
 */
#include "presentation/characters/FoeSpawnAnimation.h"

#include "presentation/effects/VisualEffectPool.h"

namespace keepfront {

COMPONENT(FoeSpawnAnimation)

void FoeSpawnAnimation::OnEnable() {
    characterEntity->OnSpawn.Add(this, [this](CharacterEntity& character, GameEntity*) {
        VisualEffectPool::SendEvent(*spawnVisualEffectEvent, character.GetTransform().Position(),
                                    LookRotation(Up, Forward));
    });
}

}  // namespace keepfront
