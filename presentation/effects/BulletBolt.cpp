/*
 * Draws lightning from the barrel to where the target stood when Play was called. Play fixes the
 * goal and the start time; AddTo needs both and adds seven sticks a frame until `duration` is
 * over. With a beam weapon, or without a target root, the start time stays far in the past, so
 * nothing is drawn.
 */
#include "presentation/effects/BulletBolt.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/Solids.h"
#include "game/entities/WeaponSlot.h"

namespace keepfront {

COMPONENT(BulletBolt)

void BulletBolt::Play() {
    startTime = -1e9;
    auto* weapon = dynamic_cast<Weapon*>(bullet->parent.Get());
    if (weapon && weapon->weaponData && weapon->weaponData->isBeam) return;  // it draws one ray for all
    ITargetTransform* target = bullet->targetedEntity;
    if (!target && bullet->targetTransform) target = &*bullet->targetTransform;
    Transform* root = target ? target->GetTargetRootTransform() : nullptr;
    if (!root) return;
    goal = root->Position() + Up * 0.15f;
    startTime = Time::Now();
}

// It strikes anew twenty times a second, and grows thin.
void BulletBolt::AddTo(DrawList& list) const {
    float left = 1 - static_cast<float>(Time::Now() - startTime) / duration;
    if (left <= 0 || !bullet->weaponTransform) return;
    constexpr int Pieces = 7;
    // Seeded by the bullet and the twentieth of a second: frames within the same twentieth get the
    // same corners.
    Random random(bullet->selfId + static_cast<int32_t>(Time::Now() * 20) * 977);
    auto off = [&] { return random.Range(-jitter, jitter); };
    Vector3 from = bullet->weaponTransform->transform.Position(), last = from;
    for (int i = 1; i <= Pieces; i++) {
        Vector3 next = glm::mix(from, goal, static_cast<float>(i) / Pieces);
        // The last corner gets no offset, so the bolt ends exactly at the goal.
        if (i < Pieces) next += Vector3(off(), off(), off());
        list.items.push_back({.mesh = StickMesh(),
                              .material = &GetMaterial(),
                              .place = Span(last, next, width * std::sqrt(left)),
                              .tint = color,
                              .layers = LayerBit(),
                              .renderingLayers = renderingLayers});
        last = next;
    }
}

}  // namespace keepfront
