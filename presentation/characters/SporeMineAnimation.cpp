#include "presentation/characters/SporeMineAnimation.h"

#include "engine/core/Time.h"

namespace keepfront {

COMPONENT(SporeMineAnimation)

void SporeMineAnimation::OnEnable() {
    characterEntity->OnSpawn.Add(this, [this](CharacterEntity&, GameEntity*) { Play(ActivateCharacter()); });
}

void SporeMineAnimation::OnDisable() { characterEntity->OnSpawn.RemoveAll(this); }

// It takes part from the middle of its burst on.
Routine SporeMineAnimation::ActivateCharacter() {
    rendererGO->SetActive(false);
    if (explosion) explosion->SetActive(false);
    characterEntity->SetSpawning(true);
    co_await Seconds(delay);
    if (explosion) {
        explosion->SetActive(true);
        co_await Seconds(duration / 2);
    }
    characterEntity->SetSpawning(false);

    rendererGO->SetActive(true);
    for (float t = 0; t < spawnDuration; t += Time::Delta()) {
        if (explosion && t > duration / 2) explosion->SetActive(false);
        rendererGO->transform.SetLocalPosition({0, heightcurve.Evaluate(t / spawnDuration) * height, 0});
        co_await NextFrame();
    }
    rendererGO->transform.SetLocalPosition(Vector3(0));
}

}  // namespace keepfront
