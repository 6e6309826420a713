#include "ui/screens/run/ZoneExpansionView.h"

#include "game/Services.h"
#include "game/data/signals/CameraControl.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GameRoundService.h"

namespace keepfront {

COMPONENT(ZoneExpansionView)

void ZoneExpansionView::Initialize(ViewActionComplete onInitializationComplete) {
    CameraControl& camera = CameraControl::Instance();
    camera.onMoveTargetToZoneStart.Add(this, [this] { MoveTargetToZoneStart(); });
    camera.onMoveTargetToZoneStop.Add(this, [this] { confirmCancelParent->SetActive(true); });
    rerollButton->SetActive(!data.IsNestZone);
    tunnelMessage->SetActive(data.IsNestZone);
    MessageRelay::Register<GameplayMobileEvent>(this);
    confirmCancelParent->SetActive(false);
    cancelButton->SetActive(false);
    handToggle->GetObject().SetActive(!FtueManager::IsActive());  // a lesson speaks of one thing at a time
    BasicView::Initialize(std::move(onInitializationComplete));
}

// The hand would hide the zone.
void ZoneExpansionView::MoveTargetToZoneStart() {
    confirmCancelParent->SetActive(false);
    handToggle->GetObject().SetActive(false);
    Signal<GameplayMobileEvent::OnZoneBlueprintShown>::Send(true);
}

void ZoneExpansionView::HandleMessage(const Message& message, const std::vector<Boxed>& arguments) {
    if (message != GameplayMobileEvent::OnZoneCanBePlacedChange) return;
    auto [canBePlaced, tile] = Signal<GameplayMobileEvent::OnZoneCanBePlacedChange>::Read(arguments);
    confirmButton->SetInteractable(canBePlaced);
}

void ZoneExpansionView::OnRotate() {
    if (!Services::GameRoundService().IsHQDead()) MessageRelay::Dispatch(GameplayMobileEvent::OnZoneRotate);
}

void ZoneExpansionView::OnConfirm() {
    if (Services::GameRoundService().IsHQDead()) return;
    confirmCancelParent->SetActive(false);
    MessageRelay::Dispatch(GameplayMobileEvent::OnZoneConfirm);
    Signal<GameplayMobileEvent::OnZoneBlueprintShown>::Send(false);
}

void ZoneExpansionView::OnCancel() {
    if (Services::GameRoundService().IsHQDead()) return;
    confirmCancelParent->SetActive(false);
    MessageRelay::Dispatch(GameplayMobileEvent::OnZoneStart);
}

void ZoneExpansionView::OnToggle(bool isOn) { Signal<GameplayMobileEvent::OnZoneBlueprintShown>::Send(isOn); }

}  // namespace keepfront
