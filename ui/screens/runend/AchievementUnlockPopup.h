#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/meta/achievements/Achievement.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

struct AchievementViewData {
    Ref<keepfront::Achievement> Achievement;
};

// Tells of one achievement, and leaves the game alone: it stays until the player taps it away.
class AchievementUnlockPopup : public BasicWindow, public IViewDataReceiver<AchievementViewData> {
public:
    Ref<Label> nameLabel, descriptionLabel;
    Ref<Picture> icon, icon_heroPortrait;
    FIELDS_OF(BasicWindow, nameLabel, descriptionLabel, icon, icon_heroPortrait)
    ACTIONS(CloseView)

    void SetViewData(const ViewData<AchievementViewData>& viewData) override;
    void Initialize(ViewActionComplete onInitializationComplete) override;
    void CloseView() { Close(); }
};

}  // namespace keepfront
