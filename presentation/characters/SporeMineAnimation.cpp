/*
 * Runs up to two routines for each spawn. One moves the flying object to the ground, from the
 * parent or else from the character's own place; the other holds the character in its spawning
 * state, shows the burst and lets it rise. They share no state but the settings: the flight counts
 * frame time, while the other waits by the wave's game time.
 */
#include "presentation/characters/SporeMineAnimation.h"

#include "engine/core/Time.h"
#include "game/entities/EntityManager.h"

namespace keepfront {

COMPONENT(SporeMineAnimation)

void SporeMineAnimation::OnEnable() {
    characterEntity->OnSpawn.Add(this, [this](CharacterEntity& seed, GameEntity* parentEntity) {
        if (visualPS) Start(Fly((parentEntity ? *parentEntity : seed).GetTransform().Position()));
        Play(ActivateCharacter());
    });
}

void SporeMineAnimation::OnDisable() { characterEntity->OnSpawn.RemoveAll(this); }

// It takes part from the middle of its burst on.
Routine SporeMineAnimation::ActivateCharacter() {
    rendererGO->SetActive(false);
    if (explosion) explosion->SetActive(false);
    characterEntity->SetSpawning(true);
    // By the wave's clock, which a pause holds.
    const EntityManager& wave = *EntityManager::Instance();
    Routine flight = wave.WaitForGameTime(delay);
    co_await std::move(flight);
    if (explosion) {
        explosion->SetActive(true);
        Routine burst = wave.WaitForGameTime(duration / 2);
        co_await std::move(burst);
    }
    characterEntity->SetSpawning(false);

    rendererGO->SetActive(true);
    for (float t = 0; t < spawnDuration; t += Time::Delta()) {
        // The burst has been active for half its duration before the rise, and here the other half
        // ends. So `spawnDuration` has to exceed `duration / 2`, or the loop ends with the burst
        // still active.
        if (explosion && t > duration / 2) explosion->SetActive(false);
        rendererGO->transform.SetLocalPosition({0, heightcurve.Evaluate(t / spawnDuration) * height, 0});
        co_await NextFrame();
    }
    rendererGO->transform.SetLocalPosition(Vector3(0));
}

// To the ground, from which it rises afterwards.
Routine SporeMineAnimation::Fly(Vector3 from) {
    visualPS->SetActive(true);
    for (float t = 0; t < delay; t += Time::Delta()) {
        // With a height of 3 it starts 1.5 above `from`, is 3.75 above the straight line half way,
        // and comes down to 0 at the end.
        float part = t / delay, up = (1 - part) * (0.5f + 4 * part) * height;
        Vector3 ground = GetTransform().Position() - Up * height;
        visualPS->transform.SetPosition(glm::mix(from, ground, part) + Up * up);
        co_await NextFrame();
    }
    visualPS->SetActive(false);
}

}  // namespace keepfront
