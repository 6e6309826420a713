#pragma once

#include "game/entities/weapons/StraightLineWeapon.h"

namespace keepfront {

class MeshRenderer;

// The bomber of a weapon takes off from its runway, passes over the line while its bombs fall, and comes
// home.
class BomberAnimation final : public Component {
public:
    Ref<StraightLineWeapon> weapon;
    float height = 2;  // tiles above the ground of the line
    FIELDS(weapon, height)

protected:
    void OnWake() override;
    void OnUpdate() override;

private:
    // A piece of the way, which is a curve.
    struct Leg {
        std::array<Vector3, 4> curve{};
        float duration = 0;  // seconds
    };
    std::vector<Leg> legs;  // none while it stands at home
    float time = 0;         // since it took off

    MeshRenderer* Plane() const;
    void TakeOff();
    void Place(MeshRenderer& plane, const Leg& leg, float part) const;
};

}  // namespace keepfront
