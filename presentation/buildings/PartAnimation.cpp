/*
 * Turns named parts of the model between their rest pose and an open pose. A neutral tower opens
 * and closes by its own activity, other buildings by the wave messages, and a shot opens either
 * kind. FindParts gathers the parts after each initialization, and OnUpdate turns them.
 */
#include "presentation/buildings/PartAnimation.h"

#include "framework/logging/LoggingExtensions.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/buildings/NeutralTowerEntity.h"
#include "game/entities/weapons/WeaponSlot.h"

namespace keepfront {

COMPONENT(PartAnimation)

void PartAnimation::OnWake() {
    open.emplace(duration);
    buildingEntity->OnInitiliazed.Add(this, [this] { FindParts(); });
    if (auto* neutral = dynamic_cast<NeutralTowerEntity*>(buildingEntity.Get())) {
        neutral->OnSetNeutralBuildingActive.Add(this, [this](bool isActive) { open->Set(isActive); });
    } else {
        MessageRelay::Register<GameplayEvent>(this);
        // The building may come into being in the middle of a wave, whose beginning it has missed.
        open->Jump(RunningGame::Get().isWaveInProgress());
    }
}

void PartAnimation::OnDestroy() { MessageRelay::Unregister<GameplayEvent>(this); }

void PartAnimation::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == GameplayEvent::WaveBegin) open->Set(true);
    if (message == GameplayEvent::WaveEnd) open->Set(false);
}

void PartAnimation::FindParts() {
    for (auto& slot : buildingEntity->weaponSlots) {
        // Initialization can come again, and a weapon should not be subscribed twice.
        slot->weapon->OnFire.RemoveAll(this);
        slot->weapon->OnFire.Add(this, [this](BulletEntity&, Transform&) { open->Jump(true); });
    }
    moved.clear();
    // No real value, so the next update poses the new parts even when closed.
    shown = -1;
    for (const Part& part : parts) {
        size_t before = moved.size();
        GetObject().Walk([&](SceneObject& one) {
            // Keeps a reference into parts, which must therefore not be changed until the parts
            // are sought again.
            if (one.name == part.name) moved.push_back({part, &one, one.transform.LocalRotation()});
        });
        if (moved.size() == before)
            LogError(*this, "{} has no part '{}' to move", buildingEntity->buildingType, part.name);
    }
}

void PartAnimation::OnUpdate() {
    float now = open->Value();
    if (now == shown && now == 0) return;
    shown = now;
    // Counts time by openness, so a spin starts and stops gently: a second half open adds 0.5.
    spinning += now * Time::Delta();
    for (const Moved& one : moved) {
        if (!one.object) continue;
        Vector3 turn = one.part.rotation * Eased(easing, now) + one.part.spin * spinning;
        one.object->transform.SetLocalRotation(one.rest * Euler(turn.x, turn.y, turn.z));
    }
}

}  // namespace keepfront
