/*
 * Raises and lowers the loading screen as routines that a caller can await. Show adds the view and
 * waits until isTransitionIn is cleared; Hide closes it and waits until isLeaving is cleared. Both
 * find the view through one shared instance, which Initialize sets, and Curtain hands them to the
 * run's display hooks.
 */
#include "ui/screens/LoadingView.h"

#include "device/settings/QualityChoice.h"
#include "engine/core/ProcessState.h"
#include "framework/messaging/MessageRelay.h"
#include "game/data/signals/AnalyticsEventType.h"
#include "game/flow/Views.h"
#include "game/flow/run/RunDisplay.h"

namespace keepfront {

COMPONENT(LoadingView)

// Falls and rises as the run asks, where it is drawn.
class Curtain : public Component {
protected:
    void OnWake() override {
        if (!Views::IsDrawn(ViewId::LoadingView)) return;
        RunDisplay::Instance().showLoadingView = LoadingView::Show;
        RunDisplay::Instance().hideLoadingView = LoadingView::Hide;
    }
};
COMPONENT(Curtain)

static ProcessState<Ref<LoadingView>> instance;

Routine LoadingView::Show() {
    // If the screen is already up, no second one is added and no event is sent, but the caller
    // still waits for its transition.
    if (!ViewManager::Instance().IsViewActive(ViewId::LoadingView)) {
        ViewManager::Instance().AddView(ViewId::LoadingView);
        AnalyticsMessages::Send(AnalyticsEventType::LoadingScreen, "LoadingScreenStarted");
        co_await NextFrame();
        co_await NextPicture();
    }
    while (*instance && (*instance)->isTransitionIn) co_await NextFrame();
}

Routine LoadingView::Hide() {
    // Awaited before closing, so the measuring is over while the screen still covers the game.
    co_await QualityChoice::Measure();
    if (auto* view = ViewManager::Instance().GetView(ViewId::LoadingView)) {
        view->Close();
        AnalyticsMessages::Send(AnalyticsEventType::LoadingScreen, "LoadingScreenEnded");
    }
    co_await FrameEnd();
    while (*instance && (*instance)->isLeaving) co_await FrameEnd();
}

void LoadingView::Initialize(ViewActionComplete onInitializationComplete) {
    *instance = this;
    BasicView::Initialize(std::move(onInitializationComplete));
}

void LoadingView::TransitionIn() {
    isTransitionIn = true;
    BasicView::TransitionIn();
    // With no authored listener nobody would report the end of the transition, and Show would wait
    // forever.
    if (onTransitionIn.AuthoredCount() == 0) TransitionInComplete();
}

void LoadingView::TransitionOut(ViewActionComplete onOutComplete) {
    isLeaving = true;
    // The flag is cleared before the caller is told, so its callback already finds the view as no
    // longer leaving. The callback may be empty.
    BasicView::TransitionOut([this, tell = std::move(onOutComplete)] {
        isLeaving = false;
        if (tell) tell();
    });
}

}  // namespace keepfront
