#pragma once

#include "engine/animation/Curve.h"
#include "engine/scene/Template.h"
#include "presentation/characters/CharacterEntityAnimation.h"

namespace keepfront {

// On the model of what falls from the sky: it turns over on its way down, and strikes the ground on its feet.
class FW01LandingAnimation final : public CharacterEntityAnimation {
public:
    float duration = 0.5f;  // of the fall, in seconds
    AnimationCurve animationCurve = AnimationCurve::Linear(0, 0, 1, 1);
    Ref<Template> landVisualEffectEvent;
    float size = 1;  // of what flies up
    FIELDS_OF(CharacterEntityAnimation, duration, animationCurve, landVisualEffectEvent, size)

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Routine Land();
};

}  // namespace keepfront
