#pragma once

#include "engine/scene/Template.h"
#include "presentation/characters/CharacterModel.h"

namespace keepfront {

// What flies about when a foe dies.
class FoeDieAnimation final : public CharacterEntityAnimation {
public:
    Ref<Template> dieVisualEffectEvent;
    FIELDS_OF(CharacterEntityAnimation, dieVisualEffectEvent)

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Ref<CharacterModel> model;
};

}  // namespace keepfront
