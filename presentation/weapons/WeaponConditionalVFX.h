#pragma once

#include "engine/scene/Template.h"
#include "game/entities/weapons/Weapon.h"

namespace keepfront {

// Beside a weapon: what else one sees of its shots once an upgrade of its building is bought.
class WeaponConditionalVFX final : public Component {
public:
    Ref<Weapon> weapon;
    int32_t upgradeLevelIndex = 2;
    std::optional<int32_t> upgradeItemIndex;  // without one, both options count
    Ref<Template> spawnEffect, hitEffect;     // each may be missing
    float size = 1;
    FIELDS(weapon, upgradeLevelIndex, upgradeItemIndex, spawnEffect, hitEffect, size)

protected:
    void OnWake() override;

private:
    bool active = false;

    void OnUpgradeApply(int32_t levelIndex, int32_t itemIndex);
    void OnFire(BulletEntity& bullet, const Transform& exit);
};

}  // namespace keepfront
