/*
 * Sends an effect at the area's place when it spawns, turned so that its forward points up, with
 * the area's radius as its size.
 */
#include "presentation/effects/AreaOfEffectVisualEffect.h"

#include "game/entities/weapons/AreaOfEffect.h"
#include "presentation/effects/VisualEffectPool.h"

namespace keepfront {

COMPONENT(AreaOfEffectVisualEffect)

void AreaOfEffectVisualEffect::OnSpawn() {
    VisualEffectPool::SendEvent(*damageVisualEffectEvent, GetTransform().Position(),
                                LookRotation(Up, Forward), Get<AreaOfEffect>()->Radius());
}

}  // namespace keepfront
