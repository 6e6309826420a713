#pragma once

#include "engine/animation/Curve.h"
#include "presentation/characters/CharacterEntityAnimation.h"

namespace keepfront {

// A foe that comes out of another one jumps onto its path first. Until it has landed it neither moves, nor
// can anybody aim at it.
class SpawnedByOtherFoe final : public CharacterEntityAnimation {
public:
    float duration = 0.5f;
    Ref<SceneObject> spinGO;  // what jumps
    AnimationCurve heightcurve;
    FIELDS_OF(CharacterEntityAnimation, duration, spinGO, heightcurve)

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Routine SpawnAnimation();
};

}  // namespace keepfront
