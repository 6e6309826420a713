#pragma once

#include "dormant/effects/SlotCollection.h"
#include "dormant/effects/VisualEffect.h"
#include "presentation/characters/CharacterEntityAnimation.h"

namespace keepfront {

// An effect between its own object and a place on a character. Templates bind `Play` to what it belongs to.
class CharacterVisualEffect final : public CharacterEntityAnimation {
public:
    VisualEffectEvent spawnVisualEffectEvent;
    std::string slot;
    Ref<VisualEffect> visualEffect;
    FIELDS_OF(CharacterEntityAnimation, spawnVisualEffectEvent, slot, visualEffect)

    void Play();
    ACTIONS(Play)
};

}  // namespace keepfront
