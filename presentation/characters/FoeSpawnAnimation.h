#pragma once

#include "engine/scene/Template.h"
#include "presentation/characters/CharacterEntityAnimation.h"

namespace keepfront {

// What flies up where a foe appears.
class FoeSpawnAnimation final : public CharacterEntityAnimation {
public:
    Ref<Template> spawnVisualEffectEvent;
    FIELDS_OF(CharacterEntityAnimation, spawnVisualEffectEvent)

protected:
    void OnEnable() override;
    void OnDisable() override { characterEntity->OnSpawn.RemoveAll(this); }
};

}  // namespace keepfront
