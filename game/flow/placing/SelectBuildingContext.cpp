/*
 * Marks the building that the player clicks, shows its weapon range and opens its panel.
 * ExecuteCode adds two callbacks and then idles for good, so the work is done in them, and
 * CancelContext has to be called to take them off. selectedBuilding holds the one that is marked,
 * while isWanted belongs to the process and outlasts the context.
 */
#include "game/flow/placing/SelectBuildingContext.h"

#include "engine/core/ProcessState.h"
#include "game/flow/RunParts.h"
#include "game/flow/Views.h"
#include "game/flow/placing/BuildingViewData.h"
#include "ui/toolkit/controls/KeyReach.h"

namespace keepfront {

static ProcessState<bool> isWanted;
bool SelectBuildingContext::IsWanted() { return *isWanted; }
void SelectBuildingContext::Want() { *isWanted = true; }

Routine SelectBuildingContext::ExecuteCode() {
    Zones().onBuildingLeftClickCallback.Add(this, [this](auto& building) { OnBuildingLeftClick(building); });
    Zones().onCloseBuildingView.Add(this, [this] { Deselect(); });
    while (true) co_await NextFrame{};
}

void SelectBuildingContext::CancelContext(bool stayWanted) {
    *isWanted = stayWanted;
    Zones().onBuildingLeftClickCallback.RemoveAll(this);
    Zones().onCloseBuildingView.RemoveAll(this);
    Zones().DisableAllTileBasement();
    // Must come before Deselect, which clears selectedBuilding.
    if (selectedBuilding) selectedBuilding->SetHovered(false);
    Deselect();
}

void SelectBuildingContext::Deselect() {
    Unmark();
    if (Views::IsOpen(ViewId::BuildingView)) Views::Close(ViewId::BuildingView);
}

void SelectBuildingContext::Unmark() {
    // Cleared before the building is touched; with none selected, a second call does nothing.
    BuildingEntity* building = std::exchange(selectedBuilding, nullptr);
    if (!building) return;
    building->EnableWeaponsRangeDisplay(false, false);
    building->SetSelected(false);
}

void SelectBuildingContext::OnBuildingLeftClick(BuildingEntity& building) {
    if (Views::IsRewardOpen() && !KeyReach::HasBoard()) return;  // the crates have come since the press
    Unmark();
    selectedBuilding = &building;
    building.SetSelected(true);
    building.EnableWeaponsRangeDisplay(true, true);
    Views::Open(ViewId::BuildingView, BuildingViewData{&building});
}

}  // namespace keepfront
