/*
 * Draws one bar over a character from two ratios, health and shield. Spawn and damage events only
 * write a ratio's start, target and time; AddTo works out the drained value from these when it
 * draws, so nothing is updated between frames. OnWake has to come first, since it sets the
 * material that AddTo writes to.
 */
#include "presentation/characters/LifebarUI.h"

#include "engine/core/Time.h"
#include "engine/render/Solids.h"
#include "presentation/characters/CharacterModel.h"
#include "presentation/characters/CharacterShield.h"

namespace keepfront {

COMPONENT(LifebarUI)

void LifebarUI::OnWake() {
    SetSharedMaterial(material);
    look = &OwnMaterial();
    characterEntity->OnSpawn.Add(this,
                                 [this](CharacterEntity& one, GameEntity*) { Initialize(one.maxShield); });
    // The share is read from the entity, not summed up from the amounts, so both kinds of hit can
    // use it.
    auto hit = [this](CharacterEntity& one, GameEntity*, float) { OnDamage(one.hp / one.MaxHp()); };
    characterEntity->OnDamage.Add(this, hit);
    characterEntity->OnCollisionDamage.Add(this, hit);
    characterEntity->OnShieldDamage.Add(this, [this](CharacterEntity& one, GameEntity*, float) {
        if (one.maxShield > 0) OnShieldDamage(one.shield / one.maxShield);
    });
}

// It only goes down: who is healed sees it with the next hit.
float LifebarUI::Ratio::Shown(float speed) const {
    // At speed 2, a drop from 1 to 0.6 shows 0.8 after 0.1 s and stays at 0.6 from 0.2 s on.
    float drained = from - speed * static_cast<float>(Time::RealNow() - since);
    return std::min(from, std::max(target, drained));
}

// Shown still reads the old values here, as the right side is complete before it is assigned: a
// second hit goes on from what is visible.
void LifebarUI::Ratio::DrainTo(float ratio, float speed) { *this = {Shown(speed), ratio, Time::RealNow()}; }

void LifebarUI::Initialize(float newShield) {
    Reset();
    shield = newShield > 0 ? Ratio{1, 1} : Ratio{0, 0};
}

void LifebarUI::Reset() {
    health = {};
    isHit = false;
}

void LifebarUI::OnDamage(float ratio) {
    health.DrainTo(ratio, speed);
    isHit = true;
}

void LifebarUI::OnShieldDamage(float ratio) {
    // Compared before DrainTo replaces the target: an event that costs no shield doesn't bring up
    // the bar.
    isHit |= ratio < shield.target;
    shield.DrainTo(ratio, speed);
}

// The four ratios travel as the tint, so that all bars are drawn in one call.
void LifebarUI::AddTo(DrawList& list) const {
    constexpr float Above = 0.22f;
    float left = isHit ? health.Shown(speed) : 0;
    if (left <= 0 || Get<CharacterModel>()->IsLeaving()) return;
    const Bounds& body = Get<CharacterModel>()->Body();
    // Behind the wall of a bubble nobody would see it, and a giant has a longer one.
    const auto* bubble = shield.target > 0 ? Get<CharacterShield>() : nullptr;
    const float head = bubble ? std::max(body.Max().y, bubble->Top()) : body.Max().y,
                share = std::clamp(glm::length(body.extents), 1.0f, 2.5f);
    static const PropertyId camouflaged = "_CamouflageWeight";
    look->SetFloat(camouflaged, Get<CharacterModel>()->Hidden());
    list.items.push_back(
        {.mesh = SignMesh(),
         .material = look,
         .place = FacingCamera(GetTransform().Position() + Up * (head + Above), size * share),
         .tint = {left, health.target, shield.Shown(speed), shield.target},
         .layers = LayerBit(),
         .renderingLayers = renderingLayers});
}

}  // namespace keepfront
