#pragma once

#include "game/entities/weapons/Weapon.h"

namespace keepfront {

// The place of a weapon on its building or character. Templates in content/templates/weapons hold one
// together with its weapon.
class WeaponSlot : public Component {
public:
    Ref<Weapon> weapon;
    std::vector<Ref<SceneObject>> rendererGOs;  // what one sees of it
    bool displayRange = false;                  // the player wants to see how far it reaches
    FIELDS(weapon, rendererGOs, displayRange)

    int32_t slotId = 0;            // its number on the entity
    int32_t AngleRange = 360;      // the arc round its forward; above 359 all round
    bool isPreview = false;        // the weapon that an upgrade would add,
    bool markForDeletion = false;  // and that it would take away

    // From now on the weapon turns and fires from parts of this model: a "head" with its "barrel" and its
    // "muzzle" objects. Where there are several heads, each slot has another one.
    void UseModel(SceneObject& model);

    void SetVisible(bool visible);
    bool IsEnemyTargeted() const { return weapon->IsEnemyTargeted(); }
};

}  // namespace keepfront
