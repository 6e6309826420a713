#include "presentation/weapons/ElectricChargeVisualEffect.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/Solids.h"
#include "game/entities/BulletEntity.h"
#include "game/entities/CharacterEntity.h"
#include "presentation/effects/VisualEffectPool.h"

namespace keepfront {

COMPONENT(ElectricChargeVisualEffect)

void ElectricChargeVisualEffect::OnWake() {
    SetSharedMaterial(material);
    weapon->OnStartFiring.Add(this, [this](const WeaponInstance::Targets& targets) {
        if (!targets.empty()) targetEntity = targets.front();
        intensity = 1;
    });
    weapon->OnFire.Add(this, [this](BulletEntity& bullet, Transform&) { Fire(bullet); });
    weapon->OnEndFiring.Add(this, [this] { targetEntity = nullptr; });
}

void ElectricChargeVisualEffect::Fire(const BulletEntity& bullet) {
    targetEntity = dynamic_cast<CharacterEntity*>(bullet.targetedEntity.Get());
    intensity = bullet.intensity;
}

void ElectricChargeVisualEffect::OnUpdate() {
    constexpr float BetweenSparks = 0.12f;
    if (targetEntity && targetEntity->IsDead) targetEntity = nullptr;
    if (!targetEntity || !collisionSpark) return;
    untilNextSpark -= Time::Delta();
    if (untilNextSpark > 0) return;
    untilNextSpark = BetweenSparks;
    VisualEffectPool::SendEvent(*collisionSpark, Destination(), LookRotation(Up, Forward));
}

Vector3 ElectricChargeVisualEffect::Destination() const {
    return targetEntity->GetTargetCenterOfMassTransform()->Position() + Up * 0.2f;
}

// Its corners jump twenty times a second.
void ElectricChargeVisualEffect::AddTo(DrawList& list) const {
    if (!targetEntity || weapon->exitAnchors.empty()) return;
    constexpr int32_t Stronger = 5;  // shots until it is at its thickest
    float wide = width * (1 + static_cast<float>(std::min(intensity, Stronger)) / Stronger);
    Random random(weapon->selfId + static_cast<int32_t>(Time::Now() * 20) * 977);
    Vector3 from = weapon->exitAnchors.front()->transform.Position(), to = Destination(), last = from;
    for (int32_t i = 1; i < positions; i++) {
        Vector3 next = glm::mix(from, to, static_cast<float>(i) / static_cast<float>(positions - 1));
        if (i < positions - 1) next += random.Range(-maxPathHeight, maxPathHeight) * Up;
        list.items.push_back({.mesh = StickMesh(),
                              .material = &GetMaterial(),
                              .place = Span(last, next, wide),
                              .tint = color,
                              .layers = LayerBit(),
                              .renderingLayers = renderingLayers});
        last = next;
    }
}

}  // namespace keepfront
