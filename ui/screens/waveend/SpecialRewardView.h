/*
 * Shows the crates of a special reward as a view of its own. SetViewData comes first, Initialize
 * builds the presenter from that data, and a pick goes to the container and the presenter alike.
 * TransitionOut hands its callback to Leave, which passes it to the base when the crate is
 * unpacked.
 */
#pragma once

#include "game/flow/rewards/SpecialRewardContext.h"
#include "game/rewards/RewardPresenter.h"
#include "ui/parts/kit/BoardPeek.h"
#include "ui/screens/waveend/BundleContainerUI.h"
#include "ui/toolkit/views/BasicView.h"

namespace keepfront {

// A pack that a doctrine or a help brings: the player takes one of up to three crates.
class SpecialRewardView : public BasicView, public IViewDataReceiver<SpecialRewardViewData> {
public:
    Ref<CanvasGroup> viewCanvasGroup;
    Ref<BoardPeek> peek;
    Ref<SceneObject> peekUI;
    Ref<Label> titleField, descriptionField, codeField;
    Ref<SceneObject> code;  // what the code stands on
    Ref<Medal> medal;
    Ref<Picture> icon;
    Ref<BundleContainerUI> bundleContainer;
    FIELDS_OF(BasicView, viewCanvasGroup, peek, peekUI, titleField, descriptionField, codeField, code, medal,
              icon, bundleContainer)

    void SetViewData(const ViewData<SpecialRewardViewData>& viewData) override { data = viewData; }
    void Initialize(ViewActionComplete onInitializationComplete) override;
    void TransitionOut(ViewActionComplete onOutComplete) override;
    bool Back() override { return peek->Back(); }
    // Hides or shows the row as a whole; which crates are active in it stays as Arrive left it.
    void EnableCards(bool isSeen) { bundleContainer->GetObject().SetActive(isSeen); }

private:
    std::optional<SpecialRewardViewData> data;
    std::unique_ptr<SpecialRewardPresenter> presenter;
    // Set by Initialize if it put away a hand that took input, which TransitionOut then has to
    // bring back.
    bool interruptsBuilding = false;

    void ShowHead();
    void OnCardPick(size_t card);
    Routine Leave(ViewActionComplete onOutComplete);
};

}  // namespace keepfront
