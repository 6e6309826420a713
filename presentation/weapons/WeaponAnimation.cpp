/*
 * Each shot marks the renderer above its exit as fully pushed, and updates let that push fade to
 * zero while shifting the mesh back through its sway. Barrels are remembered from their first shot
 * on.
 */
#include "presentation/weapons/WeaponAnimation.h"

#include "engine/core/Time.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

COMPONENT(WeaponAnimation)

void WeaponAnimation::OnWake() {
    weapon->OnFire.Add(this, [this](BulletEntity&, Transform& exit) { Fire(exit); });
}

void WeaponAnimation::Fire(Transform& exit) {
    auto* renderer = exit.Parent() ? exit.Parent()->object.Get<MeshRenderer>() : nullptr;
    if (!renderer) return;
    // Exits under the same parent share one entry, so their shots restart one kick instead of
    // adding up.
    auto known = std::ranges::find(barrels, renderer, [](const Barrel& one) { return one.renderer.Get(); });
    if (known == barrels.end()) known = barrels.insert(known, {renderer});
    known->pushed = 1;
}

void WeaponAnimation::OnUpdate() {
    for (Barrel& barrel : barrels) {
        if (barrel.pushed <= 0 || !barrel.renderer) continue;
        // Stopping at exactly 0 makes the last write a zero shift, before the barrel is skipped.
        barrel.pushed = std::max(barrel.pushed - Time::Delta() / recovery, 0.0f);
        // Squaring makes the return quick at first and gentle at the end: half pushed, a recoil of
        // 0.1 leaves 0.025.
        float back = recoil * barrel.pushed * barrel.pushed;
        barrel.renderer->sway = glm::translate(Matrix(1), {0, 0, -back});
    }
}

}  // namespace keepfront
