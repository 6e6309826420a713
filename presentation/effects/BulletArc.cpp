/*
 * Places the bullet's visual object in each frame from the share of the way still left. Either a
 * height curve lifts it off the straight line, or, with `launch` above 0, it follows a Bézier
 * curve from the barrel. Without a weapon transform it is left where it is.
 */
#include "presentation/effects/BulletArc.h"

#include "framework/util/CurveUtil.h"

namespace keepfront {

COMPONENT(BulletArc)

void BulletArc::OnLateUpdate() {
    if (!bullet->weaponTransform) return;
    constexpr float Step = 0.02f;
    Vector3 straight = bullet->GetTransform().Position(), goal = bullet->currentGoal;
    Vector3 way = goal - bullet->weaponTransform->transform.Position();
    float whole = glm::length(way);
    // Barrel and goal are read anew in each frame, so the share is held at 1 at most; with no
    // distance between them it counts as arrived.
    float left = whole > 0 ? std::min(glm::distance(goal, straight) / whole, 1.0f) : 0;
    if (launch > 0) return FollowLaunch(bullet->weaponTransform->transform, 1 - left);
    // `next` is the height 2 % of the way further on; with the ground covered in that step it
    // gives the slope to look along.
    float height = visualAnimationCurveY.Evaluate(left), next = visualAnimationCurveY.Evaluate(left - Step);
    if (fromAbove) straight = goal, way = Vector3(0);
    GetTransform().SetPositionAndRotation(straight + Up * height,
                                          LookRotation(way * Step + Up * (next - height)));
}

void BulletArc::FollowLaunch(const Transform& barrel, float part) {
    Vector3 from = barrel.Position(), goal = bullet->currentGoal, first = from + launch * barrel.Forward(),
            second = glm::mix(from, goal, 0.75f) + launch * Up;
    GetTransform().SetPositionAndRotation(
        CurveUtil::CubicBezier(part, from, first, second, goal),
        LookRotation(CurveUtil::GetTangent(part, from, first, second, goal)));
}

}  // namespace keepfront
