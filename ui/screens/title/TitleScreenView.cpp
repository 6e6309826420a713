/*
 * Runs the title screen, from clearing the board and starting the music to handing over to a run.
 * Once the loading screen is gone, news of unlocked features is told, unless a saved run waits.
 * Closing with No shows the loading screen again, while other answers tell the news first outside
 * the tutorial; either way the title world is cleared before the base class closes the window. The
 * saved progress decides which choice is highlighted.
 */
#include "ui/screens/title/TitleScreenView.h"

#include "engine/Application.h"
#include "engine/platform/Browser.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/data/signals/CameraControl.h"
#include "game/data/signals/RunReports.h"
#include "game/flow/FtueManager.h"
#include "game/flow/Views.h"
#include "game/meta/HighscoreService.h"
#include "game/meta/ProgressDataService.h"
#include "game/meta/SettingsDataService.h"
#include "game/meta/achievements/AchievementsService.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "presentation/sound/MusicPlayer.h"
#include "ui/parts/tooltips/TooltipView.h"
#include "ui/screens/LoadingView.h"
#include "ui/screens/title/TitleWorld.h"
#include "ui/toolkit/Formatted.h"
#include "ui/toolkit/lessons/PointOfInterestService.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(TitleScreenView)

// What the end of a lost run has left behind goes before anybody is asked to continue.
static bool FindSavedRun() {
    // Not a mere query: asking may wipe the progress and save the wipe. HeroType is read after
    // that, so an expired run isn't offered.
    ProgressDataService& progress = Services::ProgressDataService();
    if (progress.ProgressSaveData().MarkAsExpired) {
        progress.Clean();
        progress.Save();
    }
    return !progress.ProgressSaveData().HeroType.empty();
}

void TitleScreenView::Initialize(ViewActionComplete onInitializationComplete) {
    // Leftover zones go first, because TitleWorld lays no land when a zone already stands at the
    // origin.
    ZoneManager::Instance()->Clear();
    BasicWindow::Initialize(std::move(onInitializationComplete));
}

void TitleScreenView::TransitionIn() {
    BasicWindow::TransitionIn();
    MusicPlayer::Instance()->StartMenuMusic();
    Start(Arrive());
}

// Where a run waits, it tells its news itself.
Routine TitleScreenView::Arrive() {
    co_await LoadingView::Hide();
    if (FindSavedRun()) co_return;
    co_await TellNews();
    Services::UnlockablesService().KeepProgress();
    // OnEnable has filled the bars once already; they are filled again after KeepProgress.
    ShowProgress();
}

Routine TitleScreenView::TellNews() {
    // The caller goes on only when the popup is closed, or at once if none was opened.
    Services::UnlockablesService().DisplayUnlockedFeatures(true);
    while (Views::IsOpen(ViewId::FeatureUnlockPopupView)) co_await NextFrame{};
}

// Who chooses a hero knows of all whom he has earned.
Routine TitleScreenView::CloseWindowCoroutine(BasicWindowCloseType closeType) {
    if (closeType == BasicWindowCloseType::No) {
        // The loading screen is awaited before the world is cleared, so the player doesn't see the
        // land vanish.
        co_await LoadingView::Show();
    } else if (!FtueManager::IsActive()) {
        co_await TellNews();
    }
    world->Clear();
    co_await BasicWindow::CloseWindowCoroutine(closeType);
}

void TitleScreenView::OnStart() {
    const SettingsSaveData& settings = Services::SettingsDataService().SettingsSaveData();
    // An index of -1 leaves that quality as it is; other values are applied again at the start.
    if (settings.VFXIndex != -1) Services::SettingsDataService().ChangeVFXQuality(settings.VFXIndex);
    if (settings.QualityIndex != -1) Services::SettingsDataService().ChangeQuality(settings.QualityIndex);
}

void TitleScreenView::OnEnable() {
    // Taken back in OnDisable, or a hidden title would go on answering.
    CameraControl::Instance().onReturn.Add(this, [this] { OnReturn(); });
    ShowChoices(FindSavedRun());
    // An empty list of scores hides the button even where the view is drawn.
    highscoreButton->SetActive(Services::HighscoreService().HasAtleastOneHighscore() &&
                               Views::IsDrawn(ViewId::HighscoreView));
    codexButton->SetActive(Views::IsDrawn(ViewId::CodexView));
    achievementsButton->SetActive(Views::IsDrawn(ViewId::AchievementsView));
    settingsButton->SetActive(Views::IsDrawn(ViewId::SettingsView));
    feedbackButton->SetActive(!feedbackURL.empty());
    ShowProgress();
}

void TitleScreenView::OnDisable() { CameraControl::Instance().onReturn.RemoveAll(this); }

// The lamp marks what the player came for.
void TitleScreenView::ShowChoices(bool hasSavedRun) {
    continueFeedback->GetObject().SetActive(hasSavedRun);
    continueFeedback->SetNext(hasSavedRun);
    newGameFeedback->SetNext(!hasSavedRun);
}

static void ShowShare(RectTransform& fill, Label& percentage, float fullWidth, int32_t done, int32_t total) {
    // A total of 0 gives an empty bar instead of a division by zero. With 3 of 12 done the share
    // is 0.25, and a full width of 450 makes a bar of 112.5.
    float share = total > 0 ? static_cast<float>(done) / static_cast<float>(total) : 0;
    fill.SetSizeWithCurrentAnchors(RectTransform::Axis::Horizontal, share * fullWidth);
    percentage.SetKey("Effects.percent", {std::to_string(PercentDone(done, total))});
}

void TitleScreenView::ShowProgress() {
    auto achievements = Services::AchievementsService().GetActiveAchievements();
    auto complete = std::ranges::count_if(achievements, [](auto* one) { return one->IsComplete(); });
    ShowShare(*achievementsFill, *achievementPercentage, BUTTON_FILL_MAX, static_cast<int32_t>(complete),
              static_cast<int32_t>(achievements.size()));

    const UnlockablesService& codex = Services::UnlockablesService();
    ShowShare(*codexFill, *codexPercentage, BUTTON_FILL_MAX, codex.GetKnownCodexCount(),
              codex.GetTotalCodexCount());
}

// A repeated lesson leaves the saved run alone.
void TitleScreenView::OpenFTUE() {
    Services::PointOfInterestService().RetrieveAllPointOfInterests();
    // Comes before the tutorial starts and the window closes, or a save on the way could overwrite
    // the waiting run.
    Services::ProgressDataService().ProgressSaveData().IsSaveAllowed = false;
    FtueManager::ForceStartFtue();
    // Closes the title by the same way as a new run, so CloseWindowCoroutine gets an answer other
    // than No.
    OnYesButtonPress();
}

void TitleScreenView::OpenFeedbackLink() {
    RunReports::Instance().onChatServerOpened();
    OpenInBrowser(feedbackURL);
}

void TitleScreenView::QuitGame() { Application::Quit(); }

// One Escape too many must not end the game.
void TitleScreenView::AskToQuit() {
    Open(ViewId::QuitConfirmView, [](auto& answer) {
        // Any answer but Yes leaves the game running.
        if (answer.CloseType == BasicWindowCloseType::Yes) Application::Quit();
    });
}

void TitleScreenView::OnReturn() {
    ViewManager& views = ViewManager::Instance();
    BaseView* open = views.TopDialog();
    // The order is one of precedence: a dialog on top beats them all, then the first of these
    // views that is found is taken, and the rest are passed over.
    for (int32_t view : {ViewId::FeatureUnlockPopupView, ViewId::HighscoreView, ViewId::AchievementsView,
                         ViewId::CodexView}) {
        if (!open) open = views.GetView(view);
    }
    if (!open) return AskToQuit();
    // The tooltip goes first, or it could outlast the view that it explains.
    TooltipView::OnHideTooltip()();
    open->Back();
}

}  // namespace keepfront
