#pragma once

#include "engine/ui/Label.h"
#include "game/flow/rewards/WaveEndContext.h"
#include "game/rewards/RewardPresenter.h"
#include "ui/screens/waveend/BundleCardUI.h"
#include "ui/toolkit/views/BasicView.h"

namespace keepfront {

// The reinforcement after a wave: the player takes one crate, or all of them when a threat was beaten.
class WaveEndView : public BasicView, public IViewDataReceiver<WaveEndViewData> {
public:
    Ref<RectTransform> bundleContainer;
    Ref<Label> reinforcementTitle;
    Ref<SceneObject> reinforcementDescription;
    Ref<StyledButton> grabAllBundlesBtn;
    FIELDS_OF(BasicView, bundleContainer, reinforcementTitle, reinforcementDescription, grabAllBundlesBtn)
    ACTIONS(OnGrabAllBundlesPressed)

    void SetViewData(const ViewData<WaveEndViewData>& viewData) override { data = viewData; }
    void Initialize(ViewActionComplete onInitializationComplete) override;

    void OnGrabAllBundlesPressed();

private:
    WaveEndViewData data;
    std::unique_ptr<WaveEndPresenter> presenter;
    std::vector<Ref<BundleCardUI>> cardsUI;

    void ShowCards();
    void FitCards();
    void OnCardPick(size_t card);
    void BlockCards();
};

}  // namespace keepfront
