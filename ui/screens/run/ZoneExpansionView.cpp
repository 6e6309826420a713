/*
 * Runs the controls for laying a new zone: it turns presses into messages and shows the confirm
 * keys only once the camera has stopped. The camera's start and stop events hide and show these
 * keys, while OnZoneCanBePlacedChange decides whether confirming is possible. Presses do nothing
 * once the headquarters is dead.
 */
#include "ui/screens/run/ZoneExpansionView.h"

#include "game/Services.h"
#include "game/data/signals/CameraControl.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/flow/GameRoundService.h"

namespace keepfront {

COMPONENT(ZoneExpansionView)

// It would hide the zone.
static void HideHand() { Signal<GameplayMobileEvent::OnZoneBlueprintShown>::Send(true); }

void ZoneExpansionView::Initialize(ViewActionComplete onInitializationComplete) {
    CameraControl& camera = CameraControl::Instance();
    camera.onMoveTargetToZoneStart.Add(this, [this] { MoveTargetToZoneStart(); });
    camera.onMoveTargetToZoneStop.Add(this, [this] { confirmCancelParent->SetActive(true); });
    // A nest zone offers no reroll and shows the tunnel message instead.
    rerollButton->SetActive(!data.IsNestZone);
    tunnelMessage->SetActive(data.IsNestZone);
    MessageRelay::Register<GameplayMobileEvent>(this);
    confirmCancelParent->SetActive(false);
    cancelButton->SetActive(false);
    HideHand();
    BasicView::Initialize(std::move(onInitializationComplete));
}

void ZoneExpansionView::MoveTargetToZoneStart() {
    confirmCancelParent->SetActive(false);
    HideHand();
}

void ZoneExpansionView::HandleMessage(const Message& message, const std::vector<Boxed>& arguments) {
    // The view is registered for the whole enum, so the others must be dropped before Read unpacks
    // the arguments as those of this message.
    if (message != GameplayMobileEvent::OnZoneCanBePlacedChange) return;
    auto [canBePlaced, tile] = Signal<GameplayMobileEvent::OnZoneCanBePlacedChange>::Read(arguments);
    confirmButton->SetInteractable(canBePlaced);
}

void ZoneExpansionView::OnRotate() {
    if (!Services::GameRoundService().IsHQDead()) MessageRelay::Dispatch(GameplayMobileEvent::OnZoneRotate);
}

void ZoneExpansionView::OnConfirm() {
    if (Services::GameRoundService().IsHQDead()) return;
    // Hidden before the message goes out, so the same zone can't be confirmed by a second press.
    confirmCancelParent->SetActive(false);
    MessageRelay::Dispatch(GameplayMobileEvent::OnZoneConfirm);
    Signal<GameplayMobileEvent::OnZoneBlueprintShown>::Send(false);
}

void ZoneExpansionView::OnCancel() {
    if (Services::GameRoundService().IsHQDead()) return;
    confirmCancelParent->SetActive(false);
    MessageRelay::Dispatch(GameplayMobileEvent::OnZoneStart);
}

}  // namespace keepfront
