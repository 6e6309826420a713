/*
 * Sends the effects of a character's death, sized and placed by the bounds of its CharacterModel.
 * Either kind of death starts the Burst routine, which sends one large effect, or a row of smaller
 * ones spread over the dying time and then a volley.
 */
#include "presentation/characters/FoeDieAnimation.h"

#include "engine/core/Random.h"
#include "presentation/effects/VisualEffectPool.h"

namespace keepfront {

COMPONENT(FoeDieAnimation)

void FoeDieAnimation::OnEnable() {
    model = GetObject().GetInChildren<CharacterModel>(true);
    auto die = [this](CharacterEntity&, GameEntity*) { Play(Burst()); };
    characterEntity->OnDie.Add(this, die);
    characterEntity->OnCollisionDie.Add(this, die);
}

void FoeDieAnimation::OnDisable() {
    characterEntity->OnDie.RemoveAll(this);
    characterEntity->OnCollisionDie.RemoveAll(this);
}

Routine FoeDieAnimation::Burst() {
    const Bounds& body = model->Body();
    const float whole = glm::length(body.extents);
    auto burst = [&](const Vector3& place, float size) {
        VisualEffectPool::SendEvent(*dieVisualEffectEvent, GetTransform().TransformPoint(place),
                                    LookRotation(Up, Forward), size);
    };
    auto burstSomewhere = [&] {
        Random& random = Random::Cosmetic();
        // The height is not negative, so these bursts sit at the middle of the body or above it.
        Vector3 off{random.Range(-0.7f, 0.7f), random.Range(0.0f, 0.8f), random.Range(-0.7f, 0.7f)};
        burst(body.center + off * body.extents, whole * random.Range(0.35f, 0.55f));
    };
    if (bursts <= 1) co_return burst(Up * body.center.y, whole);
    // The last ones come together, while it sinks away.
    for (int32_t i = 1; i < bursts; i++) {
        burstSomewhere();
        // The single bursts fill three quarters of the dying time. With 5 bursts and 2 seconds,
        // four come 0.375 seconds apart. The return above keeps the divisor at 1 or more.
        co_await Seconds(0.75f * characterEntity->dieTimeout / static_cast<float>(bursts - 1));
    }
    // By now a model that collapses has passed 0.7 of its dying time and is in its own Bursting.
    for (int32_t i = 0; i < bursts; i++) burstSomewhere();
}

}  // namespace keepfront
