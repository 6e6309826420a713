/*
 * Sends one effect from the barrel when Play is called and one from the bullet's own place when
 * Hit is called, each only if its event is set.
 */
#include "presentation/effects/BulletVisualEffect.h"

#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/BulletEntity.h"
#include "presentation/effects/VisualEffectPool.h"

namespace keepfront {

COMPONENT(BulletVisualEffect)

void BulletVisualEffect::Play() {
    const BulletEntity& bullet = *Get<BulletEntity>();
    if (!visualEffectEvent || !bullet.weaponTransform) return;
    const Transform& barrel = bullet.weaponTransform->transform;
    if (!atTarget || !bullet.targetedEntity)
        return VisualEffectPool::SendEvent(*visualEffectEvent, barrel.Position(), barrel.Rotation(), size);
    // The distance goes into the size as well: with `size` 1, a target 3 away gives an effect of
    // size 3.
    Vector3 way = bullet.targetedEntity->GetTransform().Position() - barrel.Position();
    VisualEffectPool::SendEvent(*visualEffectEvent, barrel.Position(), LookRotation(way),
                                size * glm::length(way));
}

// What flies off goes up, and back to where the shot came from.
void BulletVisualEffect::Hit() {
    if (!hitVisualEffectEvent) return;
    const BulletEntity& bullet = *Get<BulletEntity>();
    float wide = hitSize;
    // A radius below 0.5 counts as 0.5: with `hitSize` 2 and a radius of 0.3 the burst gets size
    // 1.
    if (asWideAsArea && bullet.dummyAoe) wide *= std::max(bullet.dummyAoe->Radius(), 0.5f);
    constexpr float OffTheMiddle = 0.28f;
    Vector3 away = Up - 0.7f * GetTransform().Forward();
    VisualEffectPool::SendEvent(*hitVisualEffectEvent, GetTransform().Position() + OffTheMiddle * away,
                                LookRotation(away, Forward), wide);
}

}  // namespace keepfront
