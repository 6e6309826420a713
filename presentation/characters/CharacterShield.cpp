/*
 * Draws a bubble round a character for as long as its shield holds, and a short burst when it
 * gives out. The handlers from OnWake keep the times of spawn, hit and break, and AddTo works out
 * size and brightness from them through Part. Place and radius come from the bounds of the
 * CharacterModel on the same object, which must therefore be there.
 */
#include "presentation/characters/CharacterShield.h"

#include "engine/animation/Easing.h"
#include "engine/core/Time.h"
#include "engine/models/ModelObject.h"
#include "presentation/characters/CharacterModel.h"
#include "presentation/effects/VisualEffectPool.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

COMPONENT(CharacterShield)

void CharacterShield::OnWake() {
    SetSharedMaterial(material);
    bubble = MeshOf(FindModel("bubble", "line")->parts.front());
    characterEntity->OnSpawn.Add(this, [this](CharacterEntity& character, GameEntity*) {
        spawnTime = Time::Now();
        hitTime = breakTime = 0;
        // Who comes without a shield counts as broken already, so a hit on him sets off no burst.
        isBroken = character.shield <= 0;
    });
    characterEntity->OnShieldDamage.Add(this, [this](CharacterEntity&, GameEntity*, float) { OnHit(); });
}

void CharacterShield::OnHit() {
    hitTime = Time::Now();
    // Goes on only at the change from whole to broken. The exchange stores the new state and
    // returns the old one: a hit from 5 to 0 passes, another at 0 does not.
    if (std::exchange(isBroken, characterEntity->shield <= 0) || !isBroken) return;
    breakTime = hitTime;
    if (breakEffect)
        VisualEffectPool::SendEvent(*breakEffect,
                                    GetTransform().TransformPoint(Get<CharacterModel>()->Body().center),
                                    LookRotation(Up, Forward), Radius());
}

float CharacterShield::Radius() const {
    constexpr float Room = 0.85f;
    // A little less than the sphere round the whole box, so the box's corners may stick out.
    // Extents of 0.2, 0.4 and 0.4 have a length of 0.6 and give 0.51.
    return Room * glm::length(Get<CharacterModel>()->Body().extents);
}

float CharacterShield::Top() const { return Get<CharacterModel>()->Body().center.y + Radius(); }

// Seconds since then as a part of the duration; 1 when it is over, or has never been.
static float Part(double since, float duration) {
    return since > 0 ? std::min(static_cast<float>(Time::Now() - since) / duration, 1.0f) : 1;
}

void CharacterShield::AddTo(DrawList& list) const {
    constexpr float GrowTime = 0.5f, FlashTime = 0.2f, BreakTime = 0.5f;
    float burst = Part(breakTime, BreakTime), flash = 1 - Part(hitTime, FlashTime);
    bool isThere = characterEntity->shield > 0 && !characterEntity->IsDead;
    // A used-up shield is still drawn until its burst is over. With no break noted, Part gives 1
    // and nothing is drawn.
    if (!isThere && burst >= 1) return;
    // OutBack overshoots full size before it settles, so the bubble springs up.
    float size = Eased(Easing::OutBack, Part(spawnTime, GrowTime)) * (1 + 0.06f * flash);
    float bright = 1 + 3 * flash;
    if (!isThere) {
        size = 1 + 0.45f * burst;
        // Starts at 4, the peak of a hit's flash, so the breaking hit runs over into the burst.
        // Halfway it is down to 1, at a size of 1.225.
        bright = 4 * (1 - burst) * (1 - burst);
    }
    Matrix place = glm::translate(GetTransform().ToWorld(), Get<CharacterModel>()->Body().center);
    list.items.push_back({.mesh = bubble,
                          .material = &GetMaterial(),
                          .place = glm::scale(place, Vector3(size * Radius())),
                          .tint = {1, 1, 1, bright},
                          .layers = LayerBit(),
                          .renderingLayers = renderingLayers});
}

}  // namespace keepfront
