#pragma once

#include "game/entities/weapons/Weapon.h"
#include "presentation/effects/RandomPathLineRenderer.h"

namespace keepfront {

// Lightning that stands between a weapon and its target for as long as it fires. It swells with every shot at
// the same one.
class ElectricChargeVisualEffect final : public Component {
public:
    Ref<Weapon> weapon;
    Ref<RandomPathLineRenderer> randomPathLineRenderer;
    Ref<SceneObject> strike;  // goes where the lightning hits
    float width = 0.045f;     // tiles
    FIELDS(weapon, randomPathLineRenderer, strike, width)

protected:
    void OnWake() override;
    void OnUpdate() override;

private:
    Ref<CharacterEntity> targetEntity;  // none while it doesn't fire

    void Strike(CharacterEntity* target, int32_t intensity);
    void Follow();
};

}  // namespace keepfront
