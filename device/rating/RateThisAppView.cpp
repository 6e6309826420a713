/*
 * Window that asks for a rating, starts the store's form on Yes and closes when the handler
 * reports PopupCompleted. It listens only between TransitionIn and TransitionOut, and reports the
 * player's choice to analytics.
 */
#include "device/rating/RateThisAppService.h"
#include "game/Services.h"
#include "game/data/signals/AnalyticsEventType.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

class RateThisAppView : public BasicWindow {
    void TransitionIn() override {
        Services::RateThisAppService().Handler().PopupCompleted.Add(
            this, [this] { CloseWindow(BasicWindowCloseType::Yes); });
        BasicWindow::TransitionIn();
    }
    void TransitionOut(ViewActionComplete onOutComplete) override {
        // The handler outlives a closed window, so its callback, which captures this, has to go.
        Services::RateThisAppService().Handler().PopupCompleted.RemoveAll(this);
        BasicWindow::TransitionOut(std::move(onOutComplete));
    }

    // Stays until the store is done.
    void OnYesButtonPress() override {
        // Without a review manager the completion comes within this call and the window is asked
        // to close before Report runs; Report is static and needs nothing of it.
        Services::RateThisAppService().Handler().ShowPopup();
        Report("Native popup requested");
    }
    void OnCloseButtonPress() override {
        BasicWindow::OnCloseButtonPress();
        Report("In-Game popup closed");
    }
    static void Report(const char* result) {
        AnalyticsMessages::Send(AnalyticsEventType::Popups, AnalyticsEventNames::RATING_POPUP, result);
    }
};
COMPONENT(RateThisAppView)

}  // namespace keepfront
