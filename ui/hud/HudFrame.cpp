/*
 * Fits the HUD to what the player is doing and to the shape of the screen. One part hides pieces
 * of it as messages, a lesson or its toggle demand; another works out the wide share at each
 * update and touches its element only when that has changed. The camera keys merely send signals,
 * if nothing blocks them.
 */
#include "ui/hud/HudFrame.h"

#include "engine/ui/RectTransform.h"
#include "game/data/signals/CameraControl.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/flow/FtueManager.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(HUDCanvasGroupModifier)
COMPONENT(HUDScaler)
COMPONENT(CameraKeys)

void HUDCanvasGroupModifier::OnStart() {
    // Registered until OnDestroy, not just while enabled, so that the placing and report flags can
    // keep up when the HUD is off.
    MessageRelay::Register<GameplayMobileEvent>(this);
    towerWidgetButton->onValueChanged.Add(this, [this](bool isOn) { ShowTowerWidget(isOn); });
    ShowTowerWidget(towerWidgetButton->IsOn());
}

void HUDCanvasGroupModifier::OnDestroy() { MessageRelay::UnregisterFromAll(this); }

void HUDCanvasGroupModifier::OnEnable() {
    bool isLesson = FtueManager::IsActive();
    towerWidgetButton->GetObject().SetActive(!isLesson);
    battlefrontButton->SetActive(!isLesson);
    exitPointButton->SetActive(!isLesson);
}

void HUDCanvasGroupModifier::OnDisable() {
    if (towerWidgetButton) towerWidgetButton->SetIsOn(false);
}

void HUDCanvasGroupModifier::ShowTowerWidget(bool isShown) {
    if (towerWidgetVisual) towerWidgetVisual->SetActive(isShown);
}

void HUDCanvasGroupModifier::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (message == GameplayMobileEvent::StartBuildingPlacement) isPlacing = true;
    if (message == GameplayMobileEvent::CancelBuildingPlacement) isPlacing = false;
    if (message == GameplayMobileEvent::OnInteractingWithThreatReport)
        isReportOpen = Signal<GameplayMobileEvent::OnInteractingWithThreatReport>::Read(data);
    // Both flags must be clear: if a report opens during placing, cancelling the placing alone
    // doesn't bring the right side back.
    rightSideCanvas->SetActive(!isPlacing && !isReportOpen);
    if (message != GameplayMobileEvent::ReduceHudOpacity) return;
    auto isReduced = Signal<GameplayMobileEvent::ReduceHudOpacity>::Read(data);
    canvasGroup->SetAlpha(isReduced ? 0.0f : 1.0f);
    canvasGroup->SetInteractable(!isReduced);
    canvasGroup->SetBlocksRaycasts(!isReduced);
}

float HUDScaler::WideShare() {
    Vector2 screen = ViewManager::Instance().MainUICanvas().GetRectTransform().Size();
    float aspect = screen.x / screen.y;
    // Begins with a step: at 2.27 the share is already 0.16 / 0.44, about 0.36; at 2.4 it is about
    // 0.66.
    return aspect < 2.27f ? 0 : std::clamp((aspect - 2.11f) / 0.44f, 0.0f, 1.0f);
}

void HUDScaler::OnStart() {
    own = GetTransform().LocalScale();
    OnUpdate();
}

void HUDScaler::OnUpdate() {
    const float before = std::exchange(share, WideShare());
    if (share == before) return;
    RectTransform& rect = GetRectTransform();
    // Mixed from the original scale, not the present one, so repeated changes don't pile up: from
    // 1 towards 0.8, a share of 0.5 gives 0.9.
    GetTransform().SetLocalScale(glm::mix(own, Vector3(scale), share));
    // Moves only by the difference, which keeps shifts made elsewhere: with upperEdge 50, going
    // from 0 to 0.5 adds 25, and going back takes it off.
    rect.SetAnchoredPosition(rect.AnchoredPosition() + Vector2(0, (share - before) * upperEdge));
}

void CameraKeys::Center() {
    if (FtueManager::IsHQCenterBlocked()) return;
    Signal<GameplayMobileEvent::CenterCameraOnObject>::Send(Vector3(0), 0.4f, true);
}

void CameraKeys::Rotate() {
    if (CameraControl::Instance().canUpdate) Signal<GameplayMobileEvent::OnRotateCamera>::Send(90.0f);
}

}  // namespace keepfront
