#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Plate.h"
#include "game/flow/run/GameOverViewData.h"
#include "ui/toolkit/controls/StyledControls.h"
#include "ui/toolkit/tooltips/UniversalTooltipTrigger.h"
#include "ui/toolkit/views/BasicView.h"

namespace keepfront {

// The end of a run: how it went, and what comes next. For a moment nothing can be pressed, so that nobody who
// was still building leaves by mistake.
class GameOverView : public BasicView, public IViewDataReceiver<GameOverViewDataIn> {
public:
    Ref<Label> titleLabel, subtitleLabel, waveLabel, heroLabel, factionLabel, difficultyLabel;
    Ref<Label> supplyLabel, supplyProductionLabel, reconnaissanceLabel, reconnaissanceProductionLabel,
        techLabel;
    Ref<Label> hqHealthLabel, doctrinesLabel, buildingsLabel, scoreLabel;
    Ref<Strokes> waves, difficultyStrokes;
    Ref<Picture> heroPortrait, factionIcon;
    Ref<RectTransform> hqGauge;
    Ref<StyledButton> continueButton, retryButton;
    Ref<UniversalTooltipTrigger> endlessTooltip;
    Ref<SceneObject> raycastBlocker;
    FIELDS_OF(BasicView, titleLabel, subtitleLabel, waveLabel, heroLabel, factionLabel, difficultyLabel,
              supplyLabel, supplyProductionLabel, reconnaissanceLabel, reconnaissanceProductionLabel,
              techLabel, hqHealthLabel, doctrinesLabel, buildingsLabel, scoreLabel, waves, difficultyStrokes,
              heroPortrait, factionIcon, hqGauge, continueButton, retryButton, endlessTooltip, raycastBlocker)
    ACTIONS(OnContinueButtonPress, OnRetryButtonPress, OnReturnToMainButtonPress, OnQuitButtonPress)

    void SetViewData(const ViewData<GameOverViewDataIn>& viewData) override { data = viewData; }
    void Initialize(ViewActionComplete onInitializationComplete) override;

    void OnContinueButtonPress();
    void OnRetryButtonPress();
    void OnReturnToMainButtonPress();
    void OnQuitButtonPress();
    void CloseWindow(WindowCloseType closeType);

private:
    GameOverViewDataIn data;

    void ShowOutcome();
    void ShowHero();
    void ShowResources();
    void ShowButtons();
    Routine DisplayUnlocks();
};

}  // namespace keepfront
