/*
 * Handles towers that come into play during a wave and the statistics they report. A dropped tower
 * starts itself if it lands in a running wave, and gives up its parent from start to stop, while
 * originalParent remembers it.
 */
#include "game/entities/buildings/TowerEntity.h"

#include "engine/core/ProcessState.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/saved/ProgressSaveComponent.h"

namespace keepfront {

COMPONENT(TowerEntity)
COMPONENT(AssaultTeamEntity)
COMPONENT(LaethissaEntity)

// -- dropped towers ----------------------------------------------------------------------

void DroppedTowerEntity::PlaceIt(TileBasement& parentTileBasement, bool willSave, bool playAnimation) {
    TowerEntity::PlaceIt(parentTileBasement, willSave, playAnimation);
    Start(StartAfterThisFrame());
}

Routine DroppedTowerEntity::StartAfterThisFrame() {
    // Whether a wave runs is asked only once the frame in which it was placed is over.
    co_await FrameEnd();
    if (RunningGame::Get().isWaveInProgress()) EntityStarted();
}

void DroppedTowerEntity::EntityStarted() {
    if (isAboard) return;
    TowerEntity::EntityStarted();
    if (parent) originalParent = std::exchange(parent, nullptr);
}

void DroppedTowerEntity::EntityStopped() {
    // Restored before the base stops, so that the base already finds the parent again.
    if (originalParent) parent = originalParent;
    TowerEntity::EntityStopped();
}

void AssaultTeamEntity::LiveStatsAdd(LiveStatType type, float value, GameEntity& reportedByThisEntity) {
    DroppedTowerEntity::LiveStatsAdd(type, value, reportedByThisEntity);
    // The value counts twice: for the tower itself, and under its type for the parent it came
    // from.
    if (originalParent) originalParent->GetChildLiveStat(buildingType, type).AddValue(value);
}

// -- Laethissa ---------------------------------------------------------------------------

std::shared_ptr<LiveStats>& LaethissaEntity::SharedStats() {
    static ProcessState<std::shared_ptr<LiveStats>> stats;
    if (!*stats) *stats = std::make_shared<LiveStats>();
    return *stats;
}

void LaethissaEntity::EntityInit() {
    DroppedTowerEntity::EntityInit();
    // Set after the base's own start, so that the shared statistics are the ones that stay.
    liveStats = SharedStats();
}

void LaethissaEntity::SetStats(std::shared_ptr<LiveStats> stats, std::shared_ptr<ChildLiveStats>) {
    // Null starts a fresh count. Entities that already hold the former object keep it, as only the
    // shared pointer is replaced.
    SharedStats() = stats ? std::move(stats) : std::make_shared<LiveStats>();
    liveStats = SharedStats();
}

// The next one is saved in the same place.
void LaethissaEntity::Dead(GameEntity* sourceEntity, bool isPathDone) {
    // The record goes before the base marks the death, and only the first time, or a later call
    // could remove a successor's.
    if (!IsDead) ProgressSaveComponent::Run().Buildings.Remove(savedDataId);
    DroppedTowerEntity::Dead(sourceEntity, isPathDone);
}

void LaethissaEntity::DeadComplete() { EntityManager::Instance()->RemoveAndDestroy(*this); }

}  // namespace keepfront
