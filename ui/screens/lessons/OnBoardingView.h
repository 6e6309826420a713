#pragma once

#include "engine/core/PlayersTime.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/flow/run/RoundPhases.h"
#include "ui/screens/lessons/DialogUI.h"
#include "ui/toolkit/views/BasicView.h"

namespace keepfront {

// Tells somebody who had no lessons what he sees for the first time. A press anywhere ends it; until then the
// view stands still.
class OnBoardingView : public BasicView, public IViewDataReceiver<OnBoardingViewData> {
public:
    Ref<StyledButton> blocker;
    Ref<DialogUI> introMessage, zoneExpansionMessage, threatReportMessage, blueprintMessage, rerollMessage,
        upgradeMessage;
    FIELDS_OF(BasicView, blocker, introMessage, zoneExpansionMessage, threatReportMessage, blueprintMessage,
              rerollMessage, upgradeMessage)

    void SetViewData(const ViewData<OnBoardingViewData>& viewData) override { data = viewData; }
    void Initialize(ViewActionComplete onInitializationComplete) override;
    void CloseView();

private:
    OnBoardingViewData data;
    Ref<DialogUI> message;
    Ref<BuildingEntity> hq;  // that the introduction shows
    float secondsSeen = 0;   // it comes wherever the pointer is, also where it hasn't pressed anything

    void OnUpdate() override { secondsSeen += PlayersDelta(); }
    void Dismiss();
};

}  // namespace keepfront
