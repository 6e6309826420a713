#pragma once

#include "ui/screens/selection/DifficultyUI.h"
#include "ui/screens/selection/ExpertModeMenu.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

class FactionPanelUI;
class ToggleGroup;

// Who leads the next run, how hard it is, and with which challenges. Every choice is written where the run
// will look for it, at once.
class CharacterSelectionView : public BasicWindow {
public:
    Ref<ToggleGroup> heroToggleGroup;
    Ref<StyledToggle> randomHeroToggle;
    std::vector<Ref<StyledToggle>> factionToggle;
    std::vector<Ref<FactionPanelUI>> factionPanelUIs;
    std::vector<Ref<CanvasGroup>> factionTooltips;
    std::vector<Ref<DifficultyUI>> difficultyUIs;
    std::vector<Ref<Sprite>> startingPaths;  // as ZonePathType counts them
    Ref<ExpertModeMenu> expertModeView;
    Ref<CanvasGroup> previousButton, backButton, nextButton, startButton;
    Ref<SceneObject> expertGO, footerGO;
    FIELDS_OF(BasicWindow, heroToggleGroup, randomHeroToggle, factionToggle, factionPanelUIs, factionTooltips,
              difficultyUIs, startingPaths, expertModeView, previousButton, backButton, nextButton,
              startButton, expertGO, footerGO)
    ACTIONS(OnClickRandomHeroToggle, OnClickExpertMode, OnClickStartButton, OnClickNextButton,
            OnClickPreviousButton, OnClickTooltips, HideTooltips)

    void Initialize(ViewActionComplete onInitializationComplete) override;
    bool Back() override;

    void OnFactionChanged(int32_t factionIndex);
    void OnClickRandomHeroToggle(bool isOn);
    void OnClickExpertMode(bool isOn);
    void OnClickStartButton();
    void OnClickNextButton();
    void OnClickPreviousButton();
    void OnClickTooltips();
    void HideTooltips();
    void UpdateStartButton(bool enable);

protected:
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    static constexpr int32_t MAX_DIFFICULTY = 5;
    static constexpr float swipeThreshold = 50;  // pixels

    int32_t currentDifficulty = -1;
    int32_t selectedFactionType = 0;
    bool factionTooltipsShown = false, hasPressClosed = false;  // the last press has closed them
    double explainedAt = -1;                                    // in real time
    Vector2 startTouchPosition{0};                              // of the finger,
    int32_t startFaction = 0;                                   // and what was chosen then

    void SetUpFactions();
    void SetUpDifficulties();
    void SetDifficulty(int32_t index);
    void LeaveChallenges();
    void ShowNavigation(bool previous, bool back, bool next, bool start);
    static void PickRandomHero();
    void StartRun();
    Routine ShowFactionTooltips();
    bool HideFactionTooltips();
    void SelectNextFaction(int32_t offset);
};

}  // namespace keepfront
