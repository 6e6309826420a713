#pragma once

#include "engine/ui/Label.h"
#include "ui/parts/kit/PlateFeedback.h"
#include "ui/toolkit/views/BasicWindow.h"
#include "ui/toolkit/views/ViewId.h"

namespace keepfront {

class TitleWorld;

// Where the game begins: a new run, the saved one, or a look at what the player has reached. Yes begins a new
// run, No goes on with the saved one.
class TitleScreenView : public BasicWindow {
public:
    Ref<SceneObject> highscoreButton, codexButton, achievementsButton, settingsButton, feedbackButton;
    Ref<RectTransform> codexFill, achievementsFill;
    Ref<Label> codexPercentage, achievementPercentage;
    Ref<PlateFeedback> continueFeedback, newGameFeedback;
    Ref<TitleWorld> world;
    std::string feedbackURL;  // where players talk; none: the title has no key for it
    FIELDS_OF(BasicWindow, highscoreButton, codexButton, achievementsButton, settingsButton, feedbackButton,
              codexFill, achievementsFill, codexPercentage, achievementPercentage, continueFeedback,
              newGameFeedback, world, feedbackURL)
    ACTIONS(ShowCodex, ShowHighscore, ShowAchievements, ShowSettings, OpenFTUE, OpenFeedbackLink, QuitGame)

    void Initialize(ViewActionComplete onInitializationComplete) override;
    void TransitionIn() override;

    void ShowCodex() { Open(ViewId::CodexView); }
    void ShowHighscore() { Open(ViewId::HighscoreView); }
    void ShowAchievements() { Open(ViewId::AchievementsView); }
    void ShowSettings() { Open(ViewId::SettingsView); }
    void OpenFTUE();  // the lessons once more
    void OpenFeedbackLink();
    void QuitGame();

protected:
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;
    Routine CloseWindowCoroutine(BasicWindowCloseType closeType) override;

private:
    static constexpr float BUTTON_FILL_MAX = 450;

    Routine Arrive();
    static Routine TellNews();
    void ShowChoices(bool hasSavedRun);
    void ShowProgress();
    void OnReturn();
    void AskToQuit();
};

}  // namespace keepfront
