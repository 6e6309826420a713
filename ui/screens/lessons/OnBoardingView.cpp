/*
 * Shows one message picked by the type in its data, asks for an input freeze meanwhile, and takes
 * that back on closing. Initialize wires both ways of dismissing; Dismiss lets the message close
 * itself and hands it CloseView as the callback, which removes the view and reports completion.
 */
#include "ui/screens/lessons/OnBoardingView.h"

#include "game/Services.h"
#include "game/data/signals/CameraControl.h"
#include "game/flow/GameRoundService.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(OnBoardingView)

void OnBoardingView::Initialize(ViewActionComplete) {
    // The enum value is used as the index, so the order here must follow that of
    // OnBoardingMessagetype.
    const Ref<DialogUI> messages[] = {introMessage,     zoneExpansionMessage, threatReportMessage,
                                      blueprintMessage, rerollMessage,        upgradeMessage};
    CameraControl::Instance().onRequestInputFreeze(true);
    message = messages[static_cast<size_t>(data.type)];
    message->SetActive(true);
    message->CloseButton->onClick.Add(this, [this] { Dismiss(); });
    blocker->onClick.Add(this, [this] {
        if (secondsSeen >= blocker->patience) Dismiss();
    });
    secondsSeen = 0;
    if (data.type != OnBoardingMessagetype::Intro) return;
    hq = Services::GameRoundService().hq;
    if (hq) hq->SetSelected(true);
}

void OnBoardingView::Dismiss() {
    // Both handlers go first, so a second press can't start the closing again while the message is
    // still on its way out.
    blocker->onClick.RemoveAll(this);
    message->CloseButton->onClick.RemoveAll(this);
    message->OnClickCloseButton([this] { CloseView(); });
}

void OnBoardingView::CloseView() {
    // Set for the introduction alone, so the other messages leave the selection as it is.
    if (hq) hq->SetSelected(false);
    CameraControl::Instance().onRequestInputFreeze(false);
    ViewManager::Instance().RemoveView(ViewID());
    if (data.OnComplete) data.OnComplete();
}

}  // namespace keepfront
