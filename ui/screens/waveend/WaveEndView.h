/*
 * Declares the screen that leads through the end of a wave, with the parts that it switches on and
 * off. The data must arrive through SetViewData before Initialize, which builds the presenter from
 * it. The methods listed as actions drive the screen onward, and all of them work on the one
 * current state.
 */
#pragma once

#include "game/flow/rewards/WaveEndContext.h"
#include "game/rewards/RewardPresenter.h"
#include "ui/parts/cards/EntityWithSkillUI.h"
#include "ui/parts/kit/BoardPeek.h"
#include "ui/parts/kit/Lifebar.h"
#include "ui/screens/waveend/HeaderReadouts.h"
#include "ui/screens/waveend/ReinforcementUI.h"
#include "ui/screens/waveend/WaveEndTitleUI.h"
#include "ui/screens/waveend/WaveRecapUI.h"
#include "ui/screens/waveend/WaveTimelineUIController.h"
#include "ui/toolkit/views/BasicView.h"

namespace keepfront {

// Passed in this order, though a lesson may skip the recap.
ENUM(WaveEndState, Start, WaveRecap, Reinforcement)

// The end of a won wave: it is celebrated and summed up, and then the player is rewarded.
class WaveEndView : public BasicView, public IViewDataReceiver<WaveEndViewData> {
public:
    Ref<CanvasGroup> viewCanvasGroup;
    Ref<BoardPeek> peek;
    Ref<SceneObject> peekUI, settingsObject;
    Ref<WaveEndTitleUI> waveEndTitleUI;
    Ref<SceneObject> tapToRushContainer;
    Ref<SceneObject> header;
    Ref<WaveTimelineUIController> waveTimelineUIController;
    Ref<EntityWithSkillUI> heroUI;
    Ref<Lifebar> hqLifeBar;
    // During lessons the second and the third are reached by index, so their order matters and
    // three are needed.
    std::vector<Ref<WaveEndCurrencyBar>> resourcesBars;
    Ref<WaveRecapUI> waveRecapUI;
    Ref<SceneObject> continueButton;
    Ref<ReinforcementUI> reinforcement;
    // The speed-up multiplies the pace of the intro and divides the time of the glide, so it must
    // stay above zero.
    float titleSpeedUp = 3, titleToInitializedPositionTime = 0.4f;
    FIELDS_OF(BasicView, viewCanvasGroup, peek, peekUI, settingsObject, waveEndTitleUI, tapToRushContainer,
              header, waveTimelineUIController, heroUI, hqLifeBar, resourcesBars, waveRecapUI, continueButton,
              reinforcement, titleSpeedUp, titleToInitializedPositionTime)
    ACTIONS(OnTitleAnimationEnded, OnTapToRushPressed, OnContinueToReinforcement, OnRewardTaken)

    void SetViewData(const ViewData<WaveEndViewData>& viewData) override { data = viewData; }
    void Initialize(ViewActionComplete onInitializationComplete) override;
    void TransitionIn() override;
    void TransitionOut(ViewActionComplete onOutComplete) override;
    bool Back() override;

    WaveEndState CurrentState() const { return currentState; }

    void OnTitleAnimationEnded();
    void OnTapToRushPressed();
    // An open list of the recap closes with it, since ChangeState hides both of its canvases.
    void OnContinueToReinforcement() { ChangeState(WaveEndState::Reinforcement); }
    void OnRewardTaken();
    // For lessons.
    void SetViewCanvasGroup(bool isInteractable, bool isBlockingRaycasts);
    void EnableCards(bool isSeen) { reinforcement->bundleContainer->GetObject().SetActive(isSeen); }

private:
    WaveEndViewData data;
    std::unique_ptr<WaveEndPresenter> presenter;
    WaveEndState currentState = WaveEndState::Start;
    // Holds a routine only for the reinforcement state; ChangeState and TransitionOut stop it.
    RoutineHandle currentStateRoutine;
    // Set by a tap and kept from then on.
    bool isSpeedUpNeeded = false;

    void ShowHeader();
    void ChangeState(WaveEndState state);
    void Celebrate();
    void ShowWaveRecap();
    Routine ShowReinforcement();
    Routine Leave(ViewActionComplete onOutComplete);
};

}  // namespace keepfront
