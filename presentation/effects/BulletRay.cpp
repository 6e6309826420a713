/*
 * Draws a single stick from the barrel to a goal that Play fixes once. The barrel's place is read
 * anew in each frame, so the start of the ray follows it. AddTo draws until `duration` has passed
 * since Play.
 */
#include "presentation/effects/BulletRay.h"

#include "engine/core/Time.h"
#include "engine/render/Solids.h"
#include "game/entities/weapons/WeaponSlot.h"

namespace keepfront {

COMPONENT(BulletRay)

void BulletRay::Play() {
    // Cleared first, so that a Play that returns early also ends a ray still showing.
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

void BulletRay::AddTo(DrawList& list) const {
    // After 0.15 of 0.3 s `left` is 0.5 and the ray has about 0.71 of its width.
    float left = 1 - static_cast<float>(Time::Now() - startTime) / duration;
    if (left <= 0 || !bullet->weaponTransform) return;
    list.items.push_back(
        {.mesh = StickMesh(),
         .material = &GetMaterial(),
         .place = Span(bullet->weaponTransform->transform.Position(), goal, width * std::sqrt(left)),
         .tint = color,
         .layers = LayerBit(),
         .renderingLayers = renderingLayers});
}

}  // namespace keepfront
