#include "presentation/characters/FoeDieAnimation.h"

#include "engine/models/Model.h"
#include "presentation/effects/VisualEffectPool.h"

namespace keepfront {

COMPONENT(FoeDieAnimation)

void FoeDieAnimation::OnEnable() {
    auto burst = [this](CharacterEntity& character, GameEntity*) {
        const Bounds& body = FindModel(character.GetEntityType(), "swarm")->bounds;
        Vector3 middle = character.GetTransform().Position() + Up * body.center.y;
        VisualEffectPool::SendEvent(*dieVisualEffectEvent, middle, LookRotation(Up, Forward),
                                    glm::length(body.extents));
    };
    characterEntity->OnDie.Add(this, burst);
    characterEntity->OnCollisionDie.Add(this, burst);
}

void FoeDieAnimation::OnDisable() {
    characterEntity->OnDie.RemoveAll(this);
    characterEntity->OnCollisionDie.RemoveAll(this);
}

}  // namespace keepfront
