#pragma once

#include "engine/animation/Curve.h"
#include "game/entities/weapons/BulletEntity.h"

namespace keepfront {

// Lets one see a bullet fly in an arc, while it goes straight: on its visual object.
class BulletArc final : public Component {
public:
    Ref<BulletEntity> bullet;
    AnimationCurve visualAnimationCurveY;  // its height, from its target (0) back to the barrel (1)
    bool fromAbove = false;                // it only falls on its target
    float launch = 0;  // in place of the curve: so many tiles it keeps the direction of its barrel
    FIELDS(bullet, visualAnimationCurveY, fromAbove, launch)

protected:
    void OnLateUpdate() override;

private:
    void FollowLaunch(const Transform& barrel, float part);
};

}  // namespace keepfront
