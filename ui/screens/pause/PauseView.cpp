/*
 * Halts the entities while the menu is open, picks the keys to offer, and sets things going again
 * by the way the player leaves. Initialize sends the pause to the lessons, the HUD and the message
 * relay, and TransitionOut takes back these three. The entity updater isn't among them:
 * ContinueGame restarts it, and only during a wave. Continuing and forfeiting share Leave, while
 * the ways to the title hand over to the context service.
 */
#include "ui/screens/pause/PauseView.h"

#include "engine/Application.h"
#include "engine/core/Colors.h"
#include "framework/messaging/MessageRelay.h"
#include "game/Services.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/entities/EntityManager.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/Views.h"
#include "game/flow/WaveScoreService.h"
#include "game/flow/run/RunDisplay.h"
#include "game/meta/ProgressDataService.h"
#include "presentation/sound/MusicPlayer.h"
#include "ui/parts/kit/PlateFeedback.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(PauseView)

// The screen of rewards is dimmed by itself.
static void DimHud(bool isDimmed) {
    if (ViewManager::Instance().IsViewActive(ViewId::WaveEndView)) return;
    Signal<GameplayMobileEvent::ReduceHudOpacity>::Send(isDimmed);
}

void PauseView::Initialize(ViewActionComplete onInitializationComplete) {
    BasicWindow::Initialize(std::move(onInitializationComplete));
    EntityManager::Instance()->StopTheEntityUpdater();
    bool isLesson = FtueManager::IsActive();
    bool isSaved = Services::ProgressDataService().ProgressSaveData().IsSaveAllowed;
    // In a lesson exactly one of this key and skipTutorial shows: with saving allowed it is
    // skipTutorial, without it this one. Outside lessons this key is there in both cases.
    backToMainMenu->GetObject().SetActive(!isLesson || !isSaved);
    forfeitButton->GetObject().SetActive(!isLesson);
    settingsButton->GetObject().SetActive(!isLesson && Views::IsDrawn(ViewId::SettingsView));
    skipTutorial->GetObject().SetActive(isLesson && isSaved);
    // A won wave is saved before its crates come.
    const bool isAmongCrates = Services::WaveScoreService().IsRewardDue();
    whatIsLeft->SetKey(isAmongCrates ? "UI.LeaveCratesText" : "UI.LeaveRunText");
    // Where saving isn't allowed the line is hidden, whichever text it has just been given.
    whatIsLeft->GetObject().SetActive(isSaved);
    FtueManager::Pause()(true);
    DimHud(true);
    MessageRelay::Dispatch(GameplayMobileEvent::OnPause);
}

void PauseView::TransitionOut(ViewActionComplete onOutComplete) {
    BasicWindow::TransitionOut(std::move(onOutComplete));
    // Taken back here rather than in the handlers of the keys, so each way of closing that runs
    // this transition ends the pause alike.
    FtueManager::Pause()(false);
    DimHud(false);
    MessageRelay::Dispatch(GameplayMobileEvent::OnResume);
}

bool PauseView::Back() {
    ContinueGame();
    return true;
}

void PauseView::ContinueGame() {
    // Paused between waves, the updater stays stopped, so leaving the menu can't set the entities
    // going before the wave does.
    if (Services::GameRoundService().isWaveInProgress) EntityManager::Instance()->StartTheEntityUpdater();
    Leave();
}

void PauseView::Leave() {
    CloseWindow(BasicWindowCloseType::Close);
    RunDisplay::Instance().continueAnimations();
    RunDisplay::Instance().updatedTooltips();
}

// The settings stand beside the menu, whose key stays on for as long.
void PauseView::ShowSettings() {
    // The callback runs later, when the settings close. So it holds the key by a Ref of its own
    // and tests it, instead of reaching through this menu.
    auto mark = [key = Ref(settingsButton->Get<PlateFeedback>())](bool isOpen) {
        if (key) key->SetRest(isOpen ? "on" : "key", *NamedColor(isOpen ? "ink" : "bone"));
    };
    mark(true);
    Open(ViewId::SettingsView, [mark](auto&) { mark(false); });
}

// Whoever closes the question in any other way than by No means it.
void PauseView::ForfeitGame() {
    Open(ViewId::ForfeitConfirmView, [this](auto& answer) {
        if (answer.CloseType != BasicWindowCloseType::No) Forfeit();
    });
}

void PauseView::Forfeit() {
    // The run is given up before the window closes, and unlike ContinueGame this path doesn't
    // restart the entity updater.
    Services::GamePlayContextService().GiveUp();
    Leave();
}

void PauseView::ReturnToMainMenu() {
    MusicPlayer::Instance()->StartMenuMusic();
    Services::GamePlayContextService().GoToTitle();
}

void PauseView::SkipTutorial() {
    MusicPlayer::Instance()->StartMenuMusic();
    Services::GamePlayContextService().SkipLessons();
}

void PauseView::ExitGame() { Application::Quit(); }

}  // namespace keepfront
