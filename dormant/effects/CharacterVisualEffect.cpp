/*
 * Sends the effect's event from this object to the character's named slot, or without a
 * destination when there is no such slot.
 */
#include "dormant/effects/CharacterVisualEffect.h"

namespace keepfront {

COMPONENT(CharacterVisualEffect)

void CharacterVisualEffect::Play() {
    auto* slots = characterEntity->Get<SlotCollection>();
    visualEffect->SendEvent(spawnVisualEffectEvent.CreateVisualEffectEventData(
        GetObject(), slots ? (*slots)[slot] : nullptr, Vector3(0), nullptr, 1));
}

}  // namespace keepfront
