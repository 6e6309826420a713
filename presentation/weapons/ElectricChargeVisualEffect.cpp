/*
 * The weapon's events drive one lightning line: the start of firing and each shot aim it through
 * Strike, and the end of firing stops it. Between shots, updates keep its far end on the target.
 * The remembered target ties these together, and it is cleared when the lightning stops for want
 * of one.
 */
#include "presentation/weapons/ElectricChargeVisualEffect.h"

#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/BulletEntity.h"

namespace keepfront {

COMPONENT(ElectricChargeVisualEffect)

void ElectricChargeVisualEffect::OnWake() {
    weapon->OnStartFiring.Add(this, [this](const WeaponInstance::Targets& targets) {
        if (!targets.empty()) Strike(targets.front(), 1);
    });
    weapon->OnFire.Add(this, [this](BulletEntity& bullet, Transform&) {
        // A target that isn't a character becomes null in the cast, which stops the lightning.
        Strike(dynamic_cast<CharacterEntity*>(bullet.targetedEntity.Get()), bullet.intensity);
    });
    weapon->OnEndFiring.Add(this, [this] { Strike(nullptr, 0); });
}

void ElectricChargeVisualEffect::Strike(CharacterEntity* target, int32_t intensity) {
    constexpr int32_t Stronger = 5;  // shots until it is at its thickest
    targetEntity = target;
    if (!target || weapon->exitAnchors.empty()) return randomPathLineRenderer->Stop();
    auto& line = *randomPathLineRenderer->Get<LineRenderer>();
    // The first shot gives 1.2 times the width, the fifth and later ones twice the width.
    line.startWidth = line.endWidth =
        width * (1 + static_cast<float>(std::min(intensity, Stronger)) / Stronger);
    // The end must be moved to the new target before Play. Follow reads targetEntity unchecked, so
    // it may only run after the test above.
    Follow();
    randomPathLineRenderer->SetOrigin(*weapon->exitAnchors.front());
    randomPathLineRenderer->Play(*strike);
}

void ElectricChargeVisualEffect::OnUpdate() {
    if (targetEntity && !targetEntity->IsDead) return Follow();
    // The target died or vanished before the weapon said it was done.
    if (randomPathLineRenderer->IsPlaying()) Strike(nullptr, 0);
}

void ElectricChargeVisualEffect::Follow() {
    strike->transform.SetPosition(targetEntity->GetTargetCenterOfMassTransform()->Position() + Up * 0.2f);
}

}  // namespace keepfront
