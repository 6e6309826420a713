#pragma once

#include "engine/scene/Template.h"
#include "presentation/characters/CharacterModel.h"

namespace keepfront {

// A foe that another one lays: it comes small, in a spray of slime, and swells to its size.
class LayEggAnimation final : public CharacterEntityAnimation {
public:
    Ref<Template> visualEffectEvent;
    Ref<SceneObject> eggTransform;  // what swells
    FIELDS_OF(CharacterEntityAnimation, visualEffectEvent, eggTransform)

protected:
    void OnEnable() override;
    void OnDisable() override { characterEntity->OnSpawn.RemoveAll(this); }

private:
    Routine Swell();
};

}  // namespace keepfront
