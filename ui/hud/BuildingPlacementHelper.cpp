/*
 * Shows and hides the keys for placing a building, and turns their presses into messages.
 * ZoneManager says which building is being placed; messages say when the keys appear, when
 * confirming is possible and when a lesson holds them back. The three actions change nothing here
 * themselves: they dispatch, and what follows comes back through HandleMessage.
 */
#include "ui/hud/BuildingPlacementHelper.h"

#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/data/GameplayMessages.h"
#include "game/entities/BuildingEntity.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GamePlayContextService.h"

namespace keepfront {

COMPONENT(BuildingPlacementHelper)

using enum GameplayMobileEvent;

void BuildingPlacementHelper::OnEnable() {
    ZoneManager& board = *ZoneManager::Instance();
    board.onBuildingPlacementPhaseBegin.Add(this, [this](BuildingEntity& one) { currentBuilding = &one; });
    board.onBuildingPlacementPhaseEnd.Add(this, [this](BuildingEntity&) {
        currentBuilding = nullptr;
        confirmCancelButtonsParent->SetActive(false);
    });
    MessageRelay::Register<GameplayMobileEvent, FtueEvent>(this);
    // The keys start hidden, whatever state they were left in.
    confirmCancelButtonsParent->SetActive(false);
}

void BuildingPlacementHelper::OnDisable() {
    MessageRelay::UnregisterFromAll(this);
    ZoneManager* board = ZoneManager::Instance();
    // The board may already be gone when this is switched off, and its events with it.
    if (!board) return;
    board->onBuildingPlacementPhaseBegin.RemoveAll(this);
    board->onBuildingPlacementPhaseEnd.RemoveAll(this);
}

void BuildingPlacementHelper::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (message == OnZoneCanBePlacedChange) {
        confirmButton->SetInteractable(data.at(0).Get<bool>());
    } else if (message == CancelBuildingPlacement || message == OnZoneConfirm) {
        confirmCancelButtonsParent->SetActive(false);
    } else if (message == StartBuildingPlacement) {
        // The block counts here only while the lessons are active, so one left over from a
        // finished lesson doesn't hide the keys.
        confirmCancelButtonsParent->SetActive(!blockOptions || !FtueManager::IsActive());
    } else if (message == FtueEvent::OnBuildingConfirmationBlockState) {
        blockOptions = data.at(0).Get<bool>();
        // A block that changes during a placement takes effect at once. With no building in hand
        // it is only remembered, for the next StartBuildingPlacement.
        if (currentBuilding) confirmCancelButtonsParent->SetActive(!blockOptions);
    }
}

void BuildingPlacementHelper::OnBuildingPlacementConfirmed() {
    // The position is read at the press, so the message carries the place where the building
    // stands now. Without a building nothing is sent.
    if (currentBuilding) MessageRelay::Dispatch(OnBuildingConfirm, {currentBuilding->GetTransform().Position()});
}

void BuildingPlacementHelper::OnBuildingPlacementRotate() {
    if (!Services::GamePlayContextService().IsBuildingBeingDragged()) MessageRelay::Dispatch(OnZoneRotate);
}

// This helper listens to the same message, so its own keys are hidden in HandleMessage too.
void BuildingPlacementHelper::OnBuildingPlacementCancel() { MessageRelay::Dispatch(CancelBuildingPlacement); }

}  // namespace keepfront
