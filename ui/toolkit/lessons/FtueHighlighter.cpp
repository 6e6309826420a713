/*
 * Switches the parts of a lesson's overlay on and off, and has each highlight spot enter itself
 * with the overlay while it is enabled. Spots also follow the pause and resume messages, and hide
 * their graphic in between.
 */
#include "ui/toolkit/lessons/FtueHighlighter.h"

#include "game/data/signals/GameplayMessages.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(FtueHighlighter)
COMPONENT(FtueHighlightSpot)

void FtueHighlighter::SetFtueHighlightState(bool isShown) {
    if (markedBGContainer) markedBGContainer->SetActive(isShown);
}
void FtueHighlighter::SetFtueDraggingArea(bool isShown) {
    if (draggableAreaContainer) draggableAreaContainer->SetActive(isShown);
}
void FtueHighlighter::SetCanvasState(bool isShown) {
    if (canvas) canvas->SetEnabled(isShown);
}

// -- the frame -----------------------------------------------------------------------------------

static FtueHighlighter* Night() { return FtueHighlighter::Instance(); }
static bool IsMenuOpen() { return ViewManager::Instance().IsViewActive(ViewId::PauseMenuView); }

void FtueHighlightSpot::OnWake() {
    image = Get<Graphic>();
    MessageRelay::Register<GameplayMobileEvent>(this);
}

void FtueHighlightSpot::OnEnable() {
    if (Night()) Night()->AddHighlightSpot(GetRectTransform());
    // A spot that is made while the pause menu is open has missed the message, so it catches up
    // here.
    if (IsMenuOpen()) OnPause();
}

void FtueHighlightSpot::OnDisable() {
    if (Night()) Night()->RemoveHighlightSpot(GetRectTransform());
    OnResume();
}

void FtueHighlightSpot::OnPause() {
    // A second pause in a row must stop here: it would store the false set below as previousState,
    // and the graphic would stay hidden after resuming.
    if (std::exchange(isPaused, true) || !image) return;
    previousState = image->IsEnabled();
    image->SetEnabled(false);
}

void FtueHighlightSpot::OnResume() {
    if (std::exchange(isPaused, false) && image) image->SetEnabled(previousState);
}

void FtueHighlightSpot::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == GameplayMobileEvent::OnPause) OnPause();
    if (message == GameplayMobileEvent::OnResume) OnResume();
}

}  // namespace keepfront
