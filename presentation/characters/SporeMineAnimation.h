#pragma once

#include "engine/animation/Curve.h"
#include "presentation/characters/CharacterEntityAnimation.h"

namespace keepfront {

// A seed is thrown to its place, bursts there, and something rises from it. Only then does it take part.
class SporeMineAnimation final : public CharacterEntityAnimation {
public:
    float delay = 2;  // seconds on its way
    float duration = 0.3f;
    Ref<SceneObject> visualPS;   // what flies meanwhile
    Ref<SceneObject> explosion;  // its burst, if it has one
    float spawnDuration = 0.5f;
    Ref<SceneObject> rendererGO;  // what rises
    float height = 3;
    AnimationCurve heightcurve;
    FIELDS_OF(CharacterEntityAnimation, delay, duration, visualPS, explosion, spawnDuration, rendererGO,
              height, heightcurve)

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Routine ActivateCharacter();
    Routine Fly(Vector3 from);
};

}  // namespace keepfront
