#pragma once

#include "engine/render/Drawable.h"
#include "game/entities/weapons/StraightLineWeapon.h"

namespace keepfront {

// A bomber passes over the line that its weapon fires at.
class BomberAnimation final : public Drawable {
public:
    Ref<StraightLineWeapon> weapon;
    Ref<Material> material;
    Vector3 startPosition{0, 2, -10}, endPosition{0, 2, 50};  // from the weapon, along the line
    FIELDS(weapon, material, startPosition, endPosition)

    void AddTo(DrawList& list) const override;

protected:
    void OnWake() override;

private:
    double startTime = -1e9;
};

}  // namespace keepfront
