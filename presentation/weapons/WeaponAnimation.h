#pragma once

#include "engine/render/MeshRenderer.h"
#include "game/entities/weapons/Weapon.h"

namespace keepfront {

// The barrel of a weapon kicks back with every shot. What it fires from stays where it is.
class WeaponAnimation final : public Component {
public:
    Ref<Weapon> weapon;
    float recoil = 0.1f;     // tiles
    float recovery = 0.25f;  // seconds
    FIELDS(weapon, recoil, recovery)

    void Fire(Transform& exit);

protected:
    void OnWake() override;
    void OnUpdate() override;

private:
    struct Barrel {
        Ref<MeshRenderer> renderer;
        float pushed = 0;  // from 1, when it has just fired, to 0
    };
    std::vector<Barrel> barrels;
};

}  // namespace keepfront
