#pragma once

#include "game/meta/achievements/Achievement.h"
#include "ui/screens/books/AchievementPanel.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

struct AchievementViewData {
    Ref<keepfront::Achievement> Achievement;
};

// Tells of one achievement, and leaves the game alone: it stands in a corner that nobody needs, waits while
// there is none, and goes when the player taps it, or has had time to read.
class AchievementUnlockPopup : public BasicWindow, public IViewDataReceiver<AchievementViewData> {
public:
    Ref<RectTransform> box;
    Ref<AchievementPanel> panel;  // as it stands in the book
    float timeOut = 5;            // seconds of real time in which it is seen
    FIELDS_OF(BasicWindow, box, panel, timeOut)
    ACTIONS(CloseView)

    void SetViewData(const ViewData<AchievementViewData>& viewData) override {
        panel->Initialize(*viewData.TypedData.Achievement);
    }
    void CloseView() { Close(); }

protected:
    void OnUpdate() override;

private:
    std::optional<float> corner;  // 0: the left one, 1: the right one
    float seen = 0;

    void MoveTo(std::optional<float> corner);
};

}  // namespace keepfront
