/*
 * Lets an egg swell when another entity spawns it: the spawn listener clears what an earlier life
 * left, and the routine then sets the scale once a frame.
 */
#include "presentation/characters/LayEggAnimation.h"

#include "engine/core/Time.h"
#include "presentation/effects/VisualEffectPool.h"

namespace keepfront {

COMPONENT(LayEggAnimation)

void LayEggAnimation::OnEnable() {
    characterEntity->OnSpawn.Add(this, [this](CharacterEntity& egg, GameEntity* parentEntity) {
        Stop();
        // A stopped swell leaves its last scale behind, and without a parent no new one follows
        // that would end at 1.
        eggTransform->transform.SetLocalScale(Vector3(1));
        if (!parentEntity) return;
        auto* body = parentEntity->GetObject().GetInChildren<CharacterModel>(true);
        Vector3 middle = body ? body->Body().center : Vector3(0);
        VisualEffectPool::SendEvent(*visualEffectEvent, parentEntity->GetTransform().TransformPoint(middle),
                                    egg.GetTransform().Position());
        Play(Swell());
    });
}

// At the end it wobbles.
Routine LayEggAnimation::Swell() {
    constexpr float Growing = 0.15f, Wobbling = 0.25f, Small = 0.25f;
    for (float t = 0; t < Growing + Wobbling; t += Time::Delta()) {
        // At 0.075 s the size is 0.625; at 0.2125 s `after` is 0.25 and the size 1 + 0.25 * 0.75 =
        // 1.1875.
        float after = std::max(t - Growing, 0.0f) / Wobbling;
        float size = t < Growing ? glm::mix(Small, 1.0f, t / Growing)
                                 : 1 + 0.25f * (1 - after) * std::sin(2 * Pi * after);
        eggTransform->transform.SetLocalScale(Vector3(size));
        co_await NextFrame();
    }
    eggTransform->transform.SetLocalScale(Vector3(1));
}

}  // namespace keepfront
