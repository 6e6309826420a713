/*
 * Turns a model upright while its character comes down after a spawn, then sends the landing
 * effect. OnEnable starts the Land routine from OnSpawn; Land sets the local rotation once a frame
 * until the duration has passed on the wave's clock.
 */
#include "presentation/characters/FW01LandingAnimation.h"

#include "game/entities/EntityManager.h"
#include "presentation/effects/VisualEffectPool.h"

namespace keepfront {

COMPONENT(FW01LandingAnimation)

void FW01LandingAnimation::OnEnable() {
    characterEntity->OnSpawn.Add(this, [this](CharacterEntity&, GameEntity*) { Play(Land()); });
}

void FW01LandingAnimation::OnDisable() { characterEntity->OnSpawn.RemoveAll(this); }

// By the wave's clock, like the fall itself.
Routine FW01LandingAnimation::Land() {
    constexpr float Over = 150;  // degrees
    const EntityManager& wave = *EntityManager::Instance();
    double start = wave.GameTime();
    for (float part = 0; part < 1; part = static_cast<float>(wave.GameTime() - start) / duration) {
        float done = std::clamp(animationCurve.Evaluate(part), 0.0f, 1.0f);
        // The curve gives how much of the turn is done: at 0.8 there are 30 degrees left.
        GetTransform().SetLocalRotation(Euler(Over * (1 - done), 0, 0));
        co_await NextFrame();
    }
    // The loop ends without drawing its last part, so the rest of the turn is taken away here.
    GetTransform().SetLocalRotation(NoTurn);
    // Who was killed on the way down strikes no effect from the ground.
    if (landVisualEffectEvent && !characterEntity->IsDead)
        VisualEffectPool::SendEvent(*landVisualEffectEvent, characterEntity->GetTransform().Position(),
                                    LookRotation(Up, Forward), size);
}

}  // namespace keepfront
