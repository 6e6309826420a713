#pragma once

#include "engine/scene/Template.h"
#include "presentation/characters/CharacterModel.h"

namespace keepfront {

// What flies about when a foe dies. The great ones burst in several places, and in the end as a whole.
class FoeDieAnimation final : public CharacterEntityAnimation {
public:
    Ref<Template> dieVisualEffectEvent;
    int32_t bursts = 1;  // while it dies
    FIELDS_OF(CharacterEntityAnimation, dieVisualEffectEvent, bursts)

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Ref<CharacterModel> model;

    Routine Burst();
};

}  // namespace keepfront
