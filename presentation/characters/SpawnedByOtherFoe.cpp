/*
 * Plays the jump of a character that was spawned by a parent. Each spawn first stops the routine
 * of the last one. The new routine marks the character as spawning, lifts `spinGO` along the
 * curve, and takes the mark away at the end.
 */
#include "presentation/characters/SpawnedByOtherFoe.h"

#include "game/entities/EntityManager.h"

namespace keepfront {

COMPONENT(SpawnedByOtherFoe)

void SpawnedByOtherFoe::OnEnable() {
    characterEntity->OnSpawn.Add(this, [this](CharacterEntity&, GameEntity* parentEntity) {
        Stop();
        if (spinGO) spinGO->transform.SetLocalPosition(Vector3(0));  // its last life may have ended in a jump
        if (parentEntity) Play(SpawnAnimation());
    });
}

void SpawnedByOtherFoe::OnDisable() { characterEntity->OnSpawn.RemoveAll(this); }

Routine SpawnedByOtherFoe::SpawnAnimation() {
    characterEntity->SetSpawning(true);
    // By the wave's clock, which a pause holds.
    const EntityManager& wave = *EntityManager::Instance();
    double start = wave.GameTime();
    // With a duration of 0.5, the curve is read at 0.5 after 0.25 s; a duration of 0 skips the
    // loop and its division.
    for (float t = 0; t < duration; t = static_cast<float>(wave.GameTime() - start)) {
        if (spinGO) spinGO->transform.SetLocalPosition({0, heightcurve.Evaluate(t / duration), 0});
        co_await NextFrame();
    }
    if (spinGO) spinGO->transform.SetLocalPosition(Vector3(0));
    characterEntity->SetSpawning(false);
}

}  // namespace keepfront
