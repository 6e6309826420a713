/*
 * On waking it listens to the building above it and to its weapon. The building's upgrades may
 * switch the effects on, and from then on each shot shows one effect at the exit and another where
 * the bullet hits.
 */
#include "presentation/weapons/WeaponConditionalVFX.h"

#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "presentation/effects/VisualEffectPool.h"

namespace keepfront {

COMPONENT(WeaponConditionalVFX)

void WeaponConditionalVFX::OnWake() {
    auto* building = GetObject().GetInParents<BuildingEntity>();
    if (!building) return;  // soldiers buy nothing
    building->OnUpgradeApply.Add(
        this, [this](int32_t levelIndex, int32_t itemIndex) { OnUpgradeApply(levelIndex, itemIndex); });
    weapon->OnFire.Add(this, [this](BulletEntity& bullet, Transform& exit) {
        // The flag is asked at every shot, so an upgrade bought later counts from the next bullet
        // on.
        if (active) OnFire(bullet, exit);
    });
}

void WeaponConditionalVFX::OnUpgradeApply(int32_t levelIndex, int32_t itemIndex) {
    // Without a chosen item the index is compared with itself and matches. Nothing sets the flag
    // back.
    if (levelIndex == upgradeLevelIndex && upgradeItemIndex.value_or(itemIndex) == itemIndex) active = true;
}

// The bullet forgets who listens when it comes back to its pool.
void WeaponConditionalVFX::OnFire(BulletEntity& bullet, const Transform& exit) {
    if (spawnEffect) VisualEffectPool::SendEvent(*spawnEffect, exit.Position(), exit.Rotation(), size);
    if (!hitEffect) return;
    // The listener is added to this one bullet for each shot, and the effect takes the bullet's
    // position at the moment it hits.
    bullet.OnHitEvent.Add(this, [this](BulletEntity& hit) {
        VisualEffectPool::SendEvent(*hitEffect, hit.GetTransform().Position(), LookRotation(Up, Forward),
                                    size);
    });
}

}  // namespace keepfront
