/*
 * The start of firing fixes the two ends of the ray's path and how long it takes; from then on its
 * spot follows from the game clock alone. Updates throw sparks at that spot, and drawing stretches
 * a stick from every exit to it. Both ask Part first and do nothing once it is above 1.
 */
#include "presentation/weapons/OmegaEmitterAnimation.h"

#include "engine/core/Time.h"
#include "engine/render/Solids.h"
#include "game/board/places/NormalizedTilePos.h"
#include "game/entities/EntityManager.h"
#include "presentation/effects/VisualEffectPool.h"

namespace keepfront {

COMPONENT(OmegaEmitterAnimation)

void OmegaEmitterAnimation::OnWake() {
    SetSharedMaterial(material);
    weapon->OnStartFiring.Add(this, [this](const WeaponInstance::Targets&) { StartFiring(); });
    // Without a duration Part counts as over, so the ray is gone at once, even halfway along the
    // line.
    weapon->OnEndFiring.Add(this, [this] { duration = 0; });
}

void OmegaEmitterAnimation::StartFiring() {
    const auto& line = weapon->TargetsOnPath();
    if (line.empty()) return;
    start = line.front().ConvertToWorldPosition().Position;
    end = line.back().ConvertToWorldPosition().Position;
    startTime = EntityManager::Instance()->GameTime();
    // Twelve tiles at 4 shots a second take 3 seconds. The floor of 0.1 keeps a rate of zero from
    // dividing.
    duration = static_cast<float>(line.size()) / std::max(weapon->rateOfFire.Value(), 0.1f);
}

float OmegaEmitterAnimation::Part() const {
    // Any value above 1 would do; returning here also avoids dividing by zero.
    if (duration <= 0) return 2;
    // The subtraction is done in double and narrowed afterwards, so a long game time doesn't make
    // the ray jerk.
    return static_cast<float>(EntityManager::Instance()->GameTime() - startTime) / duration;
}

void OmegaEmitterAnimation::OnUpdate() {
    constexpr float BetweenSparks = 0.07f;
    if (Part() > 1 || !visualEffectEvent) return;
    untilNextSpark -= Time::Delta();
    if (untilNextSpark > 0) return;
    // The wait is set anew and not added up, so a slow frame brings one spark and not a burst.
    untilNextSpark = BetweenSparks;
    VisualEffectPool::SendEvent(*visualEffectEvent, Spot() + Up * 0.08f, LookRotation(Up, Forward));
}

// It flickers a little.
void OmegaEmitterAnimation::AddTo(DrawList& list) const {
    if (Part() > 1) return;
    float now = static_cast<float>(Time::Now());
    // The two waves together keep the width between 0.75 and 1.25 times its setting.
    float wide = width * (1 + 0.15f * std::sin(57 * now) + 0.1f * std::sin(91 * now));
    for (const Ref<SceneObject>& exit : weapon->exitAnchors) {
        if (!exit) continue;
        list.items.push_back({.mesh = StickMesh(),
                              .material = &GetMaterial(),
                              .place = Span(exit->transform.Position(), Spot(), wide),
                              .tint = color,
                              .layers = LayerBit(),
                              .renderingLayers = renderingLayers});
    }
}

}  // namespace keepfront
