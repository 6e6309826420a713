#pragma once

#include "game/meta/achievements/Achievement.h"
#include "ui/screens/books/AchievementPanel.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

struct AchievementViewData {
    Ref<keepfront::Achievement> Achievement;
};

// Tells of one achievement, and leaves the game alone: it goes when the player taps it, or has had time to
// read.
class AchievementUnlockPopup : public BasicWindow, public IViewDataReceiver<AchievementViewData> {
public:
    Ref<AchievementPanel> panel;  // as it stands in the book
    FIELDS_OF(BasicWindow, panel)
    ACTIONS(CloseView)

    void SetViewData(const ViewData<AchievementViewData>& viewData) override {
        panel->Initialize(*viewData.TypedData.Achievement);
    }
    void Initialize(ViewActionComplete onInitializationComplete) override;
    void CloseView() { Close(); }

protected:
    void OnUpdate() override;

private:
    Routine CloseWhenRead();
};

}  // namespace keepfront
