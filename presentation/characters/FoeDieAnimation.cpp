#include "presentation/characters/FoeDieAnimation.h"

#include "presentation/effects/VisualEffectPool.h"

namespace keepfront {

COMPONENT(FoeDieAnimation)

void FoeDieAnimation::OnEnable() {
    model = GetObject().GetInChildren<CharacterModel>(true);
    auto burst = [this](CharacterEntity& character, GameEntity*) {
        const Bounds& body = model->Body();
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
