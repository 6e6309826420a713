#include "presentation/effects/BulletArc.h"

namespace keepfront {

COMPONENT(BulletArc)

void BulletArc::OnLateUpdate() {
    if (!bullet->weaponTransform) return;
    constexpr float Step = 0.02f;
    Vector3 straight = bullet->GetTransform().Position(), goal = bullet->currentGoal;
    Vector3 way = goal - bullet->weaponTransform->transform.Position();
    float whole = glm::length(way);
    float left = whole > 0 ? std::min(glm::distance(goal, straight) / whole, 1.0f) : 0;
    float height = visualAnimationCurveY.Evaluate(left), next = visualAnimationCurveY.Evaluate(left - Step);
    if (fromAbove) straight = goal, way = Vector3(0);
    GetTransform().SetPositionAndRotation(straight + Up * height,
                                          LookRotation(way * Step + Up * (next - height)));
}

}  // namespace keepfront
