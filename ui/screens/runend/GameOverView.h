/*
 * Declares the window for the end of a run: references to its labels, pictures and buttons, the
 * handlers of its buttons, and the private steps that fill it. SetViewData only stores the run's
 * data and touches no element, so whatever reads that data has to run after it. A press of back is
 * offered to parts of the window that may have something of their own to undo.
 */
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Plate.h"
#include "game/flow/run/GameOverViewData.h"
#include "ui/parts/kit/BoardPeek.h"
#include "ui/parts/kit/PlateFeedback.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"
#include "ui/screens/waveend/WaveRecapUI.h"
#include "ui/screens/waveend/WaveTimelineUIController.h"
#include "ui/toolkit/controls/StyledControls.h"
#include "ui/toolkit/views/BasicView.h"

namespace keepfront {

// The end of a run: how it went, and what comes next. For a moment nothing can be pressed, so that nobody who
// was still building leaves by mistake.
class GameOverView : public BasicView, public IViewDataReceiver<GameOverViewDataIn> {
public:
    Ref<Label> titleLabel, subtitleLabel, heroLabel, factionLabel, difficultyLabel;
    Ref<Label> supplyLabel, supplyProductionLabel, reconnaissanceLabel, reconnaissanceProductionLabel,
        techLabel, hqHealthLabel;
    Ref<SceneObject> difficultyContainer;
    Ref<Strokes> difficultyStrokes;
    Ref<Plate> portraitGround;
    Ref<Picture> heroPortrait, factionIcon, hqIcon;
    Ref<RectTransform> hqGauge;
    Ref<WaveTimelineUIController> waveTimelineUIController;
    Ref<WaveRecapUI> waveRecapUI;
    Ref<StyledButton> continueButton, retryButton, threatReportButton;
    Ref<PlateFeedback> returnButton;
    Ref<UniversalTooltipTrigger> endlessTooltip;
    Ref<CanvasGroup> keys;  // they come when they can be pressed
    Ref<SceneObject> victoryHeader, still, raycastBlocker;
    // Names the references declared above once more. One that is renamed or removed there must be
    // changed here too.
    FIELDS_OF(BasicView, titleLabel, subtitleLabel, heroLabel, factionLabel, difficultyLabel, supplyLabel,
              supplyProductionLabel, reconnaissanceLabel, reconnaissanceProductionLabel, techLabel,
              hqHealthLabel, difficultyContainer, difficultyStrokes, portraitGround, heroPortrait,
              factionIcon, hqIcon, hqGauge, waveTimelineUIController, waveRecapUI, continueButton,
              retryButton, threatReportButton, returnButton, endlessTooltip, keys, victoryHeader, still,
              raycastBlocker)
    ACTIONS(OpenThreatReport, OnContinueButtonPress, OnRetryButtonPress, OnReturnToMainButtonPress,
            OnQuitButtonPress)

    void SetViewData(const ViewData<GameOverViewDataIn>& viewData) override { data = viewData; }
    void Initialize(ViewActionComplete onInitializationComplete) override;
    // The board peek is asked first, and the recap only if the peek had no use for the press, so
    // one press undoes one thing at most. False means that neither took it.
    bool Back() override { return Get<BoardPeek>()->Back() || waveRecapUI->Back(); }

    void OpenThreatReport();
    void OnContinueButtonPress();
    void OnRetryButtonPress();
    void OnReturnToMainButtonPress();
    void OnQuitButtonPress();
    void CloseWindow(WindowCloseType closeType);

private:
    GameOverViewDataIn data;

    void ShowOutcome();
    void ShowWaves(int32_t wave);
    void ShowHero();
    void ShowResources();
    void ShowButtons();
    // A routine, unlike the steps above, so it can wait over several frames.
    Routine DisplayUnlocks();
};

}  // namespace keepfront
