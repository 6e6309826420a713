/*
 * Switches a tower on and off by what stands beside it. Placing it, and each message that a
 * building was placed or removed, leads through CheckIfAnyAdjacentBuilding to SetActive, which
 * alone changes isActive. While a building is dragged, ShowWhatWouldBe raises the same event as a
 * preview and notes it in isActivationPossible, and DeactivateBuilding takes that back when the
 * placement phase ends.
 */
#include "game/entities/buildings/NeutralTowerEntity.h"

#include "game/Services.h"
#include "game/board/TileBasement.h"
#include "game/board/ZoneManager.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/buildings/PlatformEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/rules/GameEffectsService.h"

namespace keepfront {

COMPONENT(NeutralTowerEntity)

void NeutralTowerEntity::EntityInit() {
    TowerEntity::EntityInit();
    MessageRelay::Register<GameplayEvent, GameplayMobileEvent>(this);
    ZoneManager::Instance()->onBuildingPlacementPhaseEnd.Add(this, [this](auto&) { DeactivateBuilding(); });
}

void NeutralTowerEntity::PlaceIt(TileBasement& parentTileBasement, bool willSave, bool) {
    TowerEntity::PlaceIt(parentTileBasement, willSave, true);
    SetClickable(true);
    // Neighbours may have been standing before it came, so it doesn't wait for the next message.
    CheckIfAnyAdjacentBuilding();
}

void NeutralTowerEntity::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (message == GameplayEvent::OnBuildingPlace || message == GameplayEvent::OnBuildingRemove) {
        CheckIfAnyAdjacentBuilding();
    } else if (message == GameplayMobileEvent::OnBuildingDragPlacementChange) {
        auto tile = Signal<GameplayMobileEvent::OnBuildingDragPlacementChange>::Read(data);
        if (tile) ShowWhatWouldBe(*tile);
    }
}

// -- whether it works ----------------------------------------------------------------------

void NeutralTowerEntity::CheckIfAnyAdjacentBuilding() {
    // Neutral and dropped towers don't count, so two neutral ones side by side can't wake each
    // other.
    SetActive(std::ranges::any_of(GetAdjacentBuildings(), [](BuildingEntity* building) {
        return building->Kind() != BuildingType::Neutral && !dynamic_cast<DroppedTowerEntity*>(building);
    }));
}

void NeutralTowerEntity::SetActive(bool active) {
    // Without a change no event is raised. A preview that came to nothing is therefore not cleared
    // here, but in DeactivateBuilding.
    if (std::exchange(isActive, active) == active) return;
    OnSetNeutralBuildingActive(active);
    // While a run loads, it only returns to a state it had before, which is no new activation.
    if (active && !RunningGame::Get().isLoading())
        GameplayUnlockMessages::NeutralBuildingActivated(buildingType);
    // Must follow the change of isActive, which the ActiveNeutral filter reads.
    Services::GameEffectsService().UpdateAllScaleEffect();
}

bool NeutralTowerEntity::IsMatchFilter(const GameEffectFilters& filter) {
    switch (filter.filterType) {
        case GameEffectFilterType::TowersType:
            return false;
        case GameEffectFilterType::Neutral:
            return true;
        case GameEffectFilterType::ActiveNeutral:
            return isActive;
        default:
            return TowerEntity::IsMatchFilter(filter);
    }
}

// -- while the player places a building --------------------------------------------------------

void NeutralTowerEntity::ShowWhatWouldBe(const TileBasement& tile) {
    if (isActive || dynamic_cast<PlatformEntity*>(tile.entityPreview.Get())) return;
    isActivationPossible = IsAdjacent(tile);
    // Also raised with false, so the sign goes out once the building is dragged away.
    OnSetNeutralBuildingActive(isActivationPossible);
}

void NeutralTowerEntity::DeactivateBuilding() {
    if (!isActive && std::exchange(isActivationPossible, false)) OnSetNeutralBuildingActive(false);
}

bool NeutralTowerEntity::IsAdjacent(const TileBasement& tile) const {
    if (!rootTileBasement) return false;
    GlobalizedTilePos own = rootTileBasement->globalizedTilePos;
    // A held building counts with its whole footprint. Without one only the tile itself does, and
    // it must share a side: a way of (1, 0) fits, (1, 1) doesn't.
    if (auto* preview = dynamic_cast<BuildingEntity*>(tile.entityPreview.Get()))
        return preview->GetFootprint().IsInRange(own, 1);
    GlobalizedTilePos way = tile.globalizedTilePos - own;
    return std::abs(way.X) + std::abs(way.Y) == 1;
}

}  // namespace keepfront
