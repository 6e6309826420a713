#pragma once

#include "ui/screens/runend/UnlockCardUI.h"
#include "ui/toolkit/controls/StyledControls.h"
#include "ui/toolkit/views/BasicView.h"

namespace keepfront {

// Shows what has unlocked, one card after another: what it is, and what the player has done for it.
class FeatureUnlockPopupView : public BasicView, public IViewDataReceiver<FeatureUnlockViewDataIn> {
public:
    Ref<StyledButton> closeButton;
    Ref<Label> closeLabel, titleLabel, conditionLabel;
    Ref<SceneObject> condition;  // hidden where no reason is given
    Ref<UnlockCardUI> heroCard, doctrineCard, buildingCard, neutralBuildingCard, difficultyCard, featureCard;
    FIELDS_OF(BasicView, closeButton, closeLabel, titleLabel, conditionLabel, condition, heroCard,
              doctrineCard, buildingCard, neutralBuildingCard, difficultyCard, featureCard)

    // While it is open, more may come.
    void SetViewData(const ViewData<FeatureUnlockViewDataIn>& viewData) override;
    void Initialize(ViewActionComplete onInitializationComplete) override;
    bool Back() override;
    void OnCloseButtonPress();

private:
    std::vector<FeatureUnlockViewData> features;
    size_t current = 0;

    void DisplayCard();
    UnlockCardUI& CardFor(UnlockType type) const;
};

}  // namespace keepfront
