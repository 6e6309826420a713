#include "presentation/effects/BulletArc.h"

#include "engine/render/TrailRenderer.h"

namespace keepfront {

COMPONENT(BulletArc)

void BulletArc::OnLateUpdate() {
    if (!bullet->weaponTransform) return;
    Vector3 straight = bullet->GetTransform().Position(), goal = bullet->currentGoal;
    float whole = glm::distance(goal, bullet->weaponTransform->transform.Position());
    float left = whole > 0 ? std::min(glm::distance(goal, straight) / whole, 1.0f) : 0;

    Vector3 before = GetTransform().Position(), now = straight + Up * visualAnimationCurveY.Evaluate(left);
    GetTransform().SetPosition(now);
    if (left < 1 && now != before) GetTransform().SetRotation(LookRotation(now - before));
}

}  // namespace keepfront
