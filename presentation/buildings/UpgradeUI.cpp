/*
 * Draws a sign over a building, whose cell tells the upgrade level and what can be paid. Events of
 * the building, the run display and the message relay lead to NotifyUpgradeState, which has the
 * building check itself and then picks the cell; AddTo hands that cell to the material. Changes of
 * money are only noted, and OnUpdate acts on them later.
 */
#include "presentation/buildings/UpgradeUI.h"

#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Solids.h"
#include "framework/logging/LoggingExtensions.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/GameplayUnlockEvent.h"
#include "game/data/signals/RunningGame.h"
#include "game/flow/run/RunDisplay.h"

namespace keepfront {

COMPONENT(UpgradeUI)

constexpr float FULL_UPGRADE_INDEX = 3, YELLOW_UPGRADE_INDEX = 2, NotPayable = 1, NextPayable = 0;

void UpgradeUI::OnWake() {
    SetSharedMaterial(material);
    buildingEntity->OnShowBuildingPlacement.Add(
        this, [this](auto&&, bool) { Show(RunDisplay::Instance().areUpgradesShown); });
    buildingEntity->OnUpgradeApply.Add(this, [this](int32_t, int32_t) { NotifyUpgradeState(); });
    buildingEntity->OnFullyUpgradedEvent.Add(this, [this] { NotifyUpgradeState(); });
    buildingEntity->OnRebornEvent.Add(this, [this](auto&&) { NotifyUpgradeState(); });
}

// The run display and the relay are heard only from here until OnDisable, while the building's
// events from OnWake stay subscribed.
void UpgradeUI::OnEnable() {
    Drawable::OnEnable();
    RunDisplay::Instance().onShowUpgrades.Add(this, [this](bool isActive) { Show(isActive); });
    timeCached = Time::Now();
    MessageRelay::Register<GameplayMobileEvent, GameplayUnlockEvent>(this);
}

void UpgradeUI::OnDisable() {
    RunDisplay::Instance().onShowUpgrades.RemoveAll(this);
    MessageRelay::UnregisterFromAll(this);
    Drawable::OnDisable();
}

void UpgradeUI::Show(bool isActive) {
    isShown = isActive && IsUpgradable() && !buildingEntity->IsBuildingPreview;
    // Messages and money lead to no new cell while the sign is hidden, so it is worked out afresh
    // on showing.
    if (isShown) NotifyUpgradeState();
}

// Money comes in all the time during a wave: then a look every few seconds is enough.
void UpgradeUI::OnUpdate() {
    constexpr double DELTA_TIME_CHECK = 5;
    // During a wave, with the last look at second 100, a gain at 102 waits until after 105.
    // Outside a wave it counts at the next update.
    const bool isRecent = Time::Now() - timeCached <= DELTA_TIME_CHECK;
    if (!isShown || !isMoneyOld || (isRecent && RunningGame::Get().isWaveInProgress())) return;
    timeCached = Time::Now();
    NotifyUpgradeState();
}

void UpgradeUI::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    // Many payments leave a single mark, so a burst of them costs one look.
    isMoneyOld |=
        message == GameplayUnlockEvent::OnCurrencyGained || message == GameplayUnlockEvent::OnCurrencySpent;
    if (!isShown) return;
    if (message == GameplayMobileEvent::OnBuildingPlacementCompleted) return NotifyUpgradeState();
    if (message != GameplayMobileEvent::OnBuildingUpdated) return;
    auto building = Signal<GameplayMobileEvent::OnBuildingUpdated>::Read(data);
    // The building's own upgrades arrive through the events from OnWake.
    if (building != buildingEntity.Get()) NotifyUpgradeState();
}

void UpgradeUI::NotifyUpgradeState() {
    isMoneyOld = false;
    // The building goes first, because UpgradeState reads its flags.
    buildingEntity->CheckUpgradeState();
    UpgradeState();
}

void UpgradeUI::UpgradeState() {
    const BuildingEntity& building = *buildingEntity;
    bool isPayable = building.isUpgradableAndHasResources;
    if (!building.isFullyUpgraded) {
        // With one level bought the column is 1, and the row is 0 if the next can be paid, 1 if
        // not, 2 if all can.
        cell = {building.currentUpgradeLevel, !isPayable                   ? NotPayable
                                              : building.isFullyUpgradable ? YELLOW_UPGRADE_INDEX
                                                                           : NextPayable};
    } else {  // it may still lack the other half of a lower level
        cell = {FULL_UPGRADE_INDEX, isPayable ? NextPayable : FULL_UPGRADE_INDEX};
    }
}

void UpgradeUI::AddTo(DrawList& list) const {
    constexpr float Size = 0.8f, Above = 0.42f;
    if (!isShown) return;
    // The building must have a collider, and the first one must be a box. A box 2 high with its
    // center at 1 puts the sign at 2.42.
    const BoxCollider& body = *buildingEntity->buildingEntityColliders.front()->Get<BoxCollider>();
    Vector3 top = body.center + Up * (body.size.y / 2 + Above);
    list.items.push_back({.mesh = SignMesh(),
                          .material = &GetMaterial(),
                          .place = FacingCamera(GetTransform().TransformPoint(top), Vector2(Size)),
                          .tint = {cell.x, cell.y, 0, 1},
                          .layers = LayerBit(),
                          .renderingLayers = renderingLayers});
}

}  // namespace keepfront
