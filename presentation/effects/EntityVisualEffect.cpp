/*
 * Sends the chosen effect at its object's place, turned so that its forward points up.
 */
#include "presentation/effects/EntityVisualEffect.h"

#include "presentation/effects/VisualEffectPool.h"

namespace keepfront {

COMPONENT(EntityVisualEffect)

void EntityVisualEffect::Play() {
    VisualEffectPool::SendEvent(*visualEffectEvent, GetTransform().Position(), LookRotation(Up, Forward),
                                size);
}

}  // namespace keepfront
