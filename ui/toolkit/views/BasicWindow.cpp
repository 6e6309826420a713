/*
 * Turns the buttons of a window into one answer for its opener. A press goes through CloseWindow,
 * which records how the window was closed and starts the routine that removes the view and then
 * tells the opener. Windows opened from here remember this one as their opener.
 */
#include "ui/toolkit/views/BasicWindow.h"

#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(BasicWindow)

void BasicWindow::Initialize(ViewActionComplete onInitializationComplete) {
    // Stands until a button is pressed, so whoever is told of a closing without an answer gets
    // Unknown.
    windowDataOut = std::make_shared<BasicWindowDataOut>(BasicWindowCloseType::Unknown);
    Bind(closeButton, "Close", &BasicWindow::OnCloseButtonPress);
    Bind(yesButton, "Yes", &BasicWindow::OnYesButtonPress);
    Bind(noButton, "No", &BasicWindow::OnNoButtonPress);
    BasicView::Initialize(std::move(onInitializationComplete));
}

void BasicWindow::Bind(Ref<Button>& button, std::string_view name, void (BasicWindow::*press)()) {
    for (Button* one : GetObject().GetAllInChildren<Button>(true)) {
        // A button set by the template wins; otherwise the first child of that name is taken.
        if (!button && one->GetObject().name == name) button = one;
    }
    if (!button) return;
    button->onClick.RemoveAll(this);  // a window that was put away and comes back is bound already
    button->onClick.Add(this, [this, press] { (this->*press)(); });
}

bool BasicWindow::Back() {
    noButton ? OnNoButtonPress() : OnCloseButtonPress();
    return true;
}

void BasicWindow::CreateWindowDataOut(BasicWindowCloseType closeType) {
    windowDataOut = std::make_shared<BasicWindowDataOut>(closeType);
}

// The first answer counts: whoever was told has gone on with it.
void BasicWindow::CloseWindow(BasicWindowCloseType closeType) {
    if (closing.IsRunning() || !ViewManager::Instance().IsViewActive(ViewID())) return;
    CreateWindowDataOut(closeType);
    if (!GetObject().IsActive()) return;
    closing = Start(CloseWindowCoroutine(closeType));
}

Routine BasicWindow::CloseWindowCoroutine(BasicWindowCloseType) {
    ViewManager::Instance().RemoveView(ViewID());
    TransitionOutComplete();
    co_await NextFrame();
    // Until this reset, a day's second press is turned away by the check in CloseWindow;
    // afterwards the window can be closed anew.
    closing = {};
}

void BasicWindow::Open(int32_t view, WindowAnswer onClose) {
    ViewManager& views = ViewManager::Instance();
    // The reference to this window is checked when the answer comes, as the window may be gone by
    // then or on its way out.
    views.AddView(view, BasicWindowDataIn{[self = Ref(this), onClose = std::move(onClose)](auto& result) {
                      if (onClose && self && !self->IsOnItsWayOut()) onClose(result);
                  }});
    if (BaseView* opened = views.GetView(view)) opened->opener = this;
}

void BasicWindow::TransitionOutComplete() {
    // Sharing ownership keeps the answer alive during the call, even if Initialize replaces
    // windowDataOut meanwhile.
    auto result = windowDataOut;  // the opener may open this window again
    if (auto tell = windowDataIn.OnWindowClose) tell(*result);
    BasicView::TransitionOutComplete();
}

}  // namespace keepfront
