#pragma once

#include "engine/ui/Label.h"
#include "ui/toolkit/controls/StyledControls.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

// The menu of a run. While it is open, the wave stands still.
class PauseView : public BasicWindow {
public:
    Ref<StyledButton> backToMainMenu, forfeitButton, settingsButton, skipTutorial;
    Ref<Label> whatIsLeft;  // by whoever leaves
    FIELDS_OF(BasicWindow, backToMainMenu, forfeitButton, settingsButton, skipTutorial, whatIsLeft)
    ACTIONS(ContinueGame, ShowSettings, ForfeitGame, ReturnToMainMenu, SkipTutorial, ExitGame)

    void Initialize(ViewActionComplete onInitializationComplete) override;
    void TransitionOut(ViewActionComplete onOutComplete) override;
    bool Back() override;

    void ContinueGame();
    void ShowSettings();
    void ForfeitGame();
    void ReturnToMainMenu();
    void SkipTutorial();
    void ExitGame();

private:
    void Forfeit();
    void Leave();
};

}  // namespace keepfront
