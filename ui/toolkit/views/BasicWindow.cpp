#include "ui/toolkit/views/BasicWindow.h"

#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(BasicWindow)

void BasicWindow::Initialize(ViewActionComplete onInitializationComplete) {
    windowDataOut = std::make_shared<BasicWindowDataOut>(BasicWindowCloseType::Unknown);
    BasicView::Initialize(std::move(onInitializationComplete));
}

void BasicWindow::CreateWindowDataOut(BasicWindowCloseType closeType) {
    windowDataOut = std::make_shared<BasicWindowDataOut>(closeType);
}

void BasicWindow::CloseWindow(BasicWindowCloseType closeType) {
    CreateWindowDataOut(closeType);
    if (!GetObject().IsActive()) return;
    closing.Stop();
    closing = Start(CloseWindowCoroutine(closeType));
}

Routine BasicWindow::CloseWindowCoroutine(BasicWindowCloseType) {
    ViewManager::Instance().RemoveView(ViewID());
    TransitionOutComplete();
    co_await NextFrame();
    closing = {};
}

void BasicWindow::TransitionOutComplete() {
    auto result = windowDataOut;  // the opener may open this window again
    if (auto tell = windowDataIn.OnWindowClose) tell(*result);
    BasicView::TransitionOutComplete();
}

}  // namespace keepfront
