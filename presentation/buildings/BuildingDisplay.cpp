/*
 * Plays what is seen and heard of a building's life, driven by its entity's events. Construction
 * and collapse are routines that share the handle playing; both start after Finish, which stops
 * whatever ran before and calls back whoever still waits for the construction. The trembling runs
 * apart from them in OnUpdate and lives on hitTime alone. All of these write to the tint, sway or
 * material of the same renderers, so their order matters where one takes over from another.
 */
#include "presentation/buildings/BuildingDisplay.h"

#include "engine/core/Gradient.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "framework/audio/AudioManager.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "presentation/buildings/LampBeam.h"
#include "presentation/effects/VisualEffectPool.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

COMPONENT(BuildingDisplay)

void BuildingDisplay::OnWake() {
    buildingEntity->OnShowBuildingPlacement.Add(this, [this](std::function<void()> onComplete, bool play) {
        OnBuildingPlacement(std::move(onComplete), play);
    });
    buildingEntity->OnDamageEvent.Add(this, [this](BuildingEntity&, float, GameEntity*) { OnDamage(); });
    auto die = [this](BuildingEntity&, GameEntity*) { OnDie(); };
    buildingEntity->OnDieEvent.Add(this, die);
    buildingEntity->OnCollisionDieEvent.Add(this, die);
    // No dust flies for upgrades that are applied while a run is loading.
    buildingEntity->OnUpgradeApply.Add(this, [this](int32_t, int32_t) {
        if (!RunningGame::Get().isLoading()) Send(placedEffect, 1);
    });
    MessageRelay::Register<GameplayEvent>(this);
    buildingEntity->OnRebornEvent.Add(this, [this](BuildingEntity&) { OnReborn(); });
}

void BuildingDisplay::OnDestroy() { MessageRelay::Unregister<GameplayEvent>(this); }

// It is sold, or taken back. At the end of a run the headquarters goes first, and nobody looks.
void BuildingDisplay::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (message != GameplayEvent::OnBuildingRemove) return;
    auto [building, isRunOver] = Signal<GameplayEvent::OnBuildingRemove>::Read(data);
    if (building != buildingEntity) return;
    const EntityManager& manager = *EntityManager::Instance();
    if (manager.Buildings().Contains(manager.GetHQEntity())) Send(placedEffect, 1);
}

// Looked up anew at each use, because BuildingModel destroys and replaces the model whenever the
// entity is initialized again.
std::vector<MeshRenderer*> BuildingDisplay::Renderers() const {
    return GetObject().GetAllInChildren<MeshRenderer>(true);
}

// In the middle of its foot, and as wide.
void BuildingDisplay::Send(Template* effect, float size) const {
    if (!effect) return;
    // The first collider can stand for them all, since BuildingModel fits each one to the bounds
    // of the model. A body 2 wide and 3 deep with size 1.2 gives a scale of 3.6.
    const BoxCollider& body = *buildingEntity->buildingEntityColliders.front()->Get<BoxCollider>();
    VisualEffectPool::SendEvent(*effect, GetTransform().TransformPoint({body.center.x, 0, body.center.z}),
                                LookRotation(Up, Forward), size * std::max(body.size.x, body.size.z));
}

// -- it is built ---------------------------------------------------------------------

void BuildingDisplay::OnBuildingPlacement(std::function<void()> onComplete, bool playAnimation) {
    // Must come before onBuilt is overwritten, or whoever waited for an earlier placement would
    // never be called. Without animation the second Finish calls the new callback at once.
    Finish();
    onBuilt = std::move(onComplete);
    if (!playAnimation) return Finish();
    Send(placedEffect, 1);
    playing = Start(Building());
}

Routine BuildingDisplay::Building() {
    for (float t = 0; t < ConstructionDuration;) {
        t += Time::Delta();
        // Height climbs from just below the foot to 3: half way, at 0.25 s, it is 1.45. The clamp
        // keeps a long last frame from going beyond.
        ShowUpTo(-0.1f + 3.1f * std::min(t / ConstructionDuration, 1.0f));
        co_await FrameEnd();
    }
    Finish();
}

void BuildingDisplay::ShowUpTo(float height) {
    for (MeshRenderer* one : Renderers()) {
        Material& own = one->OwnMaterial();
        own.EnableKeyword("_INCONSTRUCTION");
        own.SetVector("_Origin", Vector4(GetTransform().Position(), 0));
        own.SetColor("_DissolveColor", dissolveColor);
        own.SetFloat("_Height", height);
    }
}

// Whoever waits for the building learns of it also when something else comes between.
void BuildingDisplay::Finish() {
    if (playing.IsRunning()) {
        for (MeshRenderer* one : Renderers()) one->OwnMaterial().EnableKeyword("_INCONSTRUCTION", false);
    }
    playing.Stop();
    // Emptied before it is called, so it runs only once, and a callback that begins another
    // placement doesn't lose the new one.
    if (auto complete = std::exchange(onBuilt, nullptr)) complete();
}

// -- it is struck --------------------------------------------------------------------

void BuildingDisplay::OnUpdate() {
    constexpr float Trembling = 0.3f;
    if (hitTime == 0) return;
    // Fades from 1 to 0 in 0.3 s. After 0.15 s left is 0.5 and red 0.25, so the tint is 1.125,
    // 0.85, 0.875 and the shift at most 0.02 along each axis.
    float left = 1 - static_cast<float>(Time::Now() - hitTime) / Trembling, at = 13.4f * left;
    // Zero means not struck. This last pass still runs through the loop with left at 0, which puts
    // color and position back to rest.
    if (left <= 0) hitTime = left = 0;
    Vector3 off = 0.04f * left * Vector3(std::sin(at), 0, std::sin(1.65f * at));
    float red = left * left;
    for (MeshRenderer* one : Renderers()) {
        if (one->shadow == Shadow::Moving) one->sway = glm::translate(Matrix(1), off);
        one->tint = {1 + 0.5f * red, 1 - 0.6f * red, 1 - 0.5f * red, 1};
    }
}

// -- it dies, and comes back ---------------------------------------------------------------

void BuildingDisplay::OnDamage() {
    hitTime = Time::Now();
    PlaySound(hitSoundId, &GetTransform());
}

void BuildingDisplay::OnDie() {
    Blast(1.2f);
    // Otherwise OnUpdate would go on writing tint and sway over those that SetRuined sets.
    hitTime = 0;
    Finish();
    playing = Start(FallAndSmoulder());
}

void BuildingDisplay::Blast(float size) const {
    Send(deathEffect, size);
    if (blastEvent) blastEvent->Raise();
}

Routine BuildingDisplay::FallAndSmoulder() {
    constexpr float BetweenBlasts = 0.45f;
    float blast = BetweenBlasts;
    // With a duration of 0 the loop is skipped, so nothing is divided by it and the building lies
    // in ruins at once. With 1.8 s, further blasts follow shortly after 0.45, 0.9 and 1.35 s, the
    // second about 0.85 in size.
    for (float t = 0; t < fallDuration; t += Time::Delta()) {
        // Never quite 0, which SetRuined takes for an intact building.
        SetRuined(std::max(t / fallDuration, 0.02f));
        if (t > blast) {
            blast += BetweenBlasts;
            Blast(0.5f + 0.7f * t / fallDuration);
        }
        co_await NextFrame();
    }
    SetRuined(1);
    // Smokes until Finish stops the routine, as it does when the building is reborn.
    while (true) {
        co_await Seconds(0.35f);
        Send(smokeEffect, 1);
    }
}

void BuildingDisplay::OnReborn() {
    SetRuined(0);
    OnBuildingPlacement(nullptr, true);
}

// Sinks, leans and blackens, part for part. What shines does so to the end.
void BuildingDisplay::SetRuined(float part) {
    constexpr float Left = 0.6f;  // of its height
    constexpr Color Burnt{0.25f, 0.2f, 0.25f, 0};
    // Squared, so it sinks slowly at first: at part 0.5 the height is 0.9 and a piece 2 above the
    // foot goes down 0.2; at the end it is 0.6 and 0.8.
    float height = glm::mix(1.0f, Left, part * part);
    for (MeshRenderer* one : Renderers()) {
        one->tint = part > 0 ? Mixed(Color(), Burnt, part) : Color();
        one->tint.a = part < 0.9f ? 1 : 0;
        one->sway = Matrix(1);
        if (part == 0 || one->GetObject().Get<LampBeam>()) continue;
        const Transform& piece = one->GetTransform();
        float down = (1 - height) * (piece.Position().y - GetTransform().Position().y);
        // Sway acts in the piece's own space, so the way down is turned back by its rotation
        // first. The scale, multiplied in last, takes effect on the mesh first, then the lean,
        // then the shift.
        one->sway = glm::translate(one->sway, glm::inverse(piece.Rotation()) * (Up * -down));
        one->sway = glm::rotate(one->sway, part * (one->shadow == Shadow::Still ? 0.08f : 0.5f),
                                Vector3(0.8f, 0, 0.6f));
        one->sway = glm::scale(one->sway, {1, height, 1});
    }
}

}  // namespace keepfront
