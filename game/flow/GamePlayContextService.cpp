/*
 * Runs the game as a loop: a main context plays from the title to the end of a run, and
 * ReturnToMainMenu takes that run down and starts the next main context with the result of the
 * last. Beside it, at most one placing and one selecting context follow what the player does on
 * the board, each with a shared pointer to stop it by and a handle for its routine. The flag
 * isReturning guards the way back: it holds the routines given to Hold and makes further choices
 * from the menu do nothing. Teardown goes through LeaveRun, where the order of the steps matters.
 */
#include "game/flow/GamePlayContextService.h"

#include "engine/Application.h"
#include "engine/core/HoldWhile.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "engine/ui/EventSystem.h"
#include "framework/audio/AudioManager.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/util/ActionExtensions.h"
#include "game/Services.h"
#include "game/board/FogOfWar.h"
#include "game/board/ZoneManager.h"
#include "game/data/signals/AnalyticsEventType.h"
#include "game/data/signals/CameraControl.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/RunReports.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/PlayerEntity.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/Views.h"
#include "game/flow/WaveScoreService.h"
#include "game/flow/placing/PlaceTheNewBuildingContext.h"
#include "game/flow/placing/SelectBuildingContext.h"
#include "game/flow/rewards/SpecialRewardContext.h"
#include "game/flow/run/MainLoopContext.h"
#include "game/flow/run/RunDisplay.h"
#include "game/meta/ProgressDataService.h"
#include "game/meta/SettingsDataService.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/SkillService.h"
#include "game/rewards/SpecialRewardService.h"
#include "game/rules/GameEffectsService.h"

namespace keepfront {

// The screens come first. What is dragged from a card onto the board has left them, though the press began
// there.
static bool IsPointerOverUI(bool isDragging) {
    std::span<const Touch> touches = Input::Touches();
    // Without a touch, -1 is passed in place of a finger. While something is dragged, the line
    // below casts at the present position instead, so that the card where the press began doesn't
    // count.
    if (!isDragging) return EventSystem::IsPointerOverUi(touches.empty() ? -1 : touches[0].fingerId);
    return !EventSystem::RaycastAll(touches.empty() ? Input::MousePosition() : touches[0].position).empty();
}

Routine GamePlayContextService::Initialize(const Dependencies&) {
    RunningGame::Get().isPointerOverUI = [this] { return IsPointerOverUI(IsBuildingBeingDragged()); };
    co_await NextFrame{};
}

void GamePlayContextService::Dispose() {
    StopSelectBuildingContext(false);
    StopPlaceBuildingContext(true);
    if (!EntityManager::IsInstanceNull()) EntityManager::Instance()->DestroySingleton();
}

bool GamePlayContextService::IsPlaceBuildingPending() const {
    return placeTheNewBuildingContext && placeTheNewBuildingContext->IsPlacementPending();
}

bool GamePlayContextService::IsBuildingBeingDragged() const {
    return placeTheNewBuildingContext && placeTheNewBuildingContext->IsBuildingBeingDragged();
}

// -- the run ---------------------------------------------------------------------------------

void GamePlayContextService::StartNewGame() {
    Services::SettingsDataService().CrossValidateBadges();
    Services::SpecialRewardService().ShowReward = [](const SpecialRewardData& reward) {
        // The routine is handed back to the reward service, which can wait for it. RunContext
        // holds the shared pointer, so nobody here has to keep the context.
        return RunContext(
            std::make_shared<SpecialRewardContext>(SpecialRewardContextData{.RewardData = reward}));
    };
    // From now on it gets ready by itself, for the moment when somebody reads it.
    Views::Open(ViewId::CodexView);
    Views::Close(ViewId::CodexView);
    StartMainContext({});
}

void GamePlayContextService::StartMainContext(const MainLoopContextCompleteData& previous) {
    Views::Open(ViewId::TooltipView);
    // The callback dereferences the answer, so the main context must have filled TypedDataOut
    // before it completes.
    mainContext = std::make_shared<MainLoopContext>([this](auto& data) { OnMainCompleted(*data); });
    // Has to be set before the routine starts, as the context may read it in its first step.
    mainContext->SetPreviousCompleteType(previous.CompleteType, previous.ComesFromFTUE);
    main = Routines::Start(RunContext(mainContext));
    Hold(main);
}

bool GamePlayContextService::CanBePaused() const {
    // Between two runs there is no main context, and the answer is no.
    return mainContext && mainContext->CanBePaused() && !Services::GameRoundService().IsHQDead();
}

bool GamePlayContextService::IsHeld() const { return isReturning || Views::IsOpen(ViewId::PauseMenuView); }

void GamePlayContextService::Hold(const RoutineHandle& ofTheRun) {
    // Asks the service anew at each check and captures nothing, so other services can hand in
    // routines of their own, as GameRoundService does with its wave.
    HoldWhile(ofTheRun, [] { return Services::GamePlayContextService().IsHeld(); });
}

void GamePlayContextService::OnMainCompleted(const MainLoopContextCompleteData& data) {
    Services::GameRoundService().GameOver();
    if (data.SelectedContinueStatus == ContinueStatus::Quit) {
        LeaveRun(false);
        Application::Quit();
    } else {
        // Started as a routine of its own: this callback still runs inside the main routine, which
        // ReturnToMainMenu stops on its way.
        Routines::Start(ReturnToMainMenu(true));
    }
}

static void RemoveAllViews() {
    ViewManager::Instance().RemoveAllDialogs(true);
    for (int32_t view :
         {ViewId::BuildingView, ViewId::TooltipView, ViewId::ExpertModeView, ViewId::OnBoardingView,
          ViewId::FtueWave1StepHQView, ViewId::PauseMenuView, ViewId::SendWaveView, ViewId::SpecialRewardView,
          ViewId::ThreatReportView, ViewId::WaveEndView, ViewId::ZoneExpansionView,
          ViewId::ContinueSavedGameView, ViewId::FeatureUnlockMessageView, ViewId::FeatureUnlockPopupView,
          ViewId::GameHUD, ViewId::PersistentGameHUDView})
        Views::Close(view);
}

Routine GamePlayContextService::ReturnToMainMenu(bool shouldReload) {
    // A second call ends here while the first is under way. From this moment IsHeld is true, so
    // the run stands still while the loading view comes up.
    if (std::exchange(isReturning, true)) co_return;
    co_await RunDisplay::Instance().showLoadingView();
    FtueManager::Clear();
    CameraControl::Instance().canUpdate = false;
    RunDisplay::Instance().updatedTooltips();
    // Copied before Stop, which empties TypedDataOut. A run left in the middle has no answer yet
    // and counts with the default data.
    auto previous = mainContext->TypedDataOut.value_or(MainLoopContextCompleteData());
    // The member is emptied before the context stops, so whoever asks CanBePaused in the meantime
    // finds no run. The context goes before its routine, to stop its own children first.
    std::exchange(mainContext, nullptr)->Stop();
    std::exchange(main, {}).Stop();
    LeaveRun(false);
    RemoveAllViews();
    CameraControl::Instance().onRetry();
    // Drops what has changed since the last save. SkipLessons passes false, because it has just
    // saved what should count.
    if (shouldReload) Services::ProgressDataService().Reload();
    co_await Seconds(1);
    // Must be cleared before the next main context starts, or Hold would keep its routine standing
    // too.
    isReturning = false;
    // True only for a win outside the lessons; a won run of lessons reports false.
    RunReports::Instance().onRunLeft(previous.CompleteType == MainLoopContextCompleteType::Win &&
                                     !previous.ComesFromFTUE);
    StartMainContext(previous);
}

// The run ends as any lost one.
void GamePlayContextService::GiveUp() {
    if (isReturning) return;
    // Nothing here leads to the title: the headquarters falls, and the run finds its own end
    // through OnMainCompleted. It needs a headquarters that is set. While the menu is still open,
    // the held routines go on only after it has closed.
    EntityManager::Instance()->StartTheEntityUpdater();
    MessageRelay::Dispatch(GameplayMobileEvent::OnForfeit);
    Services::WaveScoreService().DetectForfeit();
    GameEntity& hq = *Services::GameRoundService().hq;
    hq.ApplyDamage(1500000, &hq, 1, true);
}

void GamePlayContextService::GoToTitle() {
    if (isReturning) return;
    Services::SkillService().ExpertScore = 0;
    // Asked before the return begins, since that clears the lessons.
    if (FtueManager::IsActive()) {
        AnalyticsMessages::Send(AnalyticsEventType::Gameplay, AnalyticsEventNames::FTUE_REPLAY_SKIP);
    }
    Routines::Start(ReturnToMainMenu(true));
}

// The lessons count as a won run.
void GamePlayContextService::SkipLessons() {
    if (isReturning) return;
    FtueManager::SkipTutorials();
    Services::UnlockablesService().UpdateVictoryCount(1);
    // Cleaned before it is saved, so that the title comes up with the cleaned progress.
    Services::ProgressDataService().Clean();
    Services::ProgressDataService().Save();
    AnalyticsMessages::Send(AnalyticsEventType::Gameplay, AnalyticsEventNames::FTUE_SKIP);
    Routines::Start(ReturnToMainMenu(false));
}

// What reverts itself goes first, while what it has changed is still there.
void GamePlayContextService::LeaveRun(bool isRetry) {
    GameRoundService& round = Services::GameRoundService();
    // There may be no audio manager, in which case there is nothing to unload.
    if (AudioManager* audio = AudioManager::Instance()) {
        for (AudioContextID faction : {AudioContextID::F1, AudioContextID::F2, AudioContextID::F3})
            audio->UnloadContext(faction);
    }
    FtueManager::Clear();
    Services::SpecialRewardService().CancelProcessRewards();
    Services::SkillService().CleanUp(isRetry);
    // Stops the wave before the entities and zones it works with are cleared below. Reset leaves
    // endless mode and the automatic next wave as they are, hence the two lines after it.
    round.Reset();
    round.isEndlessMode = false;
    round.ApplyAutomaticNextWave(false);
    Services::EnemySwarmService().CleanUp();
    Services::GameEffectsService().Clear();
    Services::BlueprintsService().Clear();
    EntityManager::Instance()->Clear();
    EntityManager::Instance()->ResetSpeedMultiplier();
    ZoneManager::Instance()->Clear();
    if (auto* fog = World::Find<FogOfWar>()) fog->ResetFogOfWar();
    PlayerEntity::RemoveInstance();

    // The display comes last, when the state behind it is already gone.
    RunDisplay& display = RunDisplay::Instance();
    display.onRunLeft();
    display.onShowUpgrades(false);
    display.resetDoctrinesContainer();
    display.restartThreatLevelWarnings();
    display.stopAnimations();
}

// -- placing or selecting --------------------------------------------------------------------

void GamePlayContextService::StartPlaceBuildingContext(PlaceBuildingContextData data,
                                                       std::function<void()> onPlacementComplete) {
    // Selecting makes way but stays wanted, so it can return after the placement. The old
    // placement is then stopped with false, or it would bring selecting back just before the new
    // one starts.
    StopSelectBuildingContext(true);
    StopPlaceBuildingContext(false);
    // A callback left from a replaced placement is dropped here without being called.
    onBuildingPlacementComplete = std::move(onPlacementComplete);
    placeTheNewBuildingContext = std::make_shared<PlaceTheNewBuildingContext>(
        std::move(data), [this](auto&) { OnBuildingPlacementComplete(); });
    placing = Routines::Start(RunContext(placeTheNewBuildingContext));
}

// The caller pays, and may put the card back, which stops the very context that is ending here.
void GamePlayContextService::OnBuildingPlacementComplete() {
    // Emptied before the call, because the callback may start another placement, whose own
    // callback must survive.
    SafeInvoke(std::exchange(onBuildingPlacementComplete, nullptr));
    // Selecting appears now only if the callback has let go of the placement. Otherwise the wish
    // is merely noted, and StopPlaceBuildingContext(true) can fulfil it later.
    if (SelectBuildingContext::IsWanted()) StartSelectBuildingContext();
}

void GamePlayContextService::StopPlaceBuildingContext(bool lookForSelectBuildingContext) {
    // The member is empty before CancelContext runs, so anything that calls back in here finds no
    // placement to stop a second time. The local pointer keeps the context alive until it is done.
    if (auto context = std::exchange(placeTheNewBuildingContext, nullptr)) {
        if (context->IsPlacementPending()) LogError(*this, "not suppose to happen");
        context->CancelContext();
    }
    std::exchange(placing, {}).Stop();
    if (lookForSelectBuildingContext && SelectBuildingContext::IsWanted()) StartSelectBuildingContext();
}

void GamePlayContextService::StartSelectBuildingContext() {
    // Noted before the early returns, so the wish outlasts a placement that is in the way.
    SelectBuildingContext::Want();
    if (placeTheNewBuildingContext) return;
    // Done even when a selecting context is already running, so the tiles are enabled again on
    // each call.
    ZoneManager::Instance()->EnableAllAvailableTileBasement(0);
    if (selectBuildingContext) return;
    selectBuildingContext = std::make_shared<SelectBuildingContext>();
    selecting = Routines::Start(RunContext(selectBuildingContext));
}

void GamePlayContextService::StopSelectBuildingContext(bool stayWanted) {
    // The routine stops first, so it can't take another step while its context is being cancelled.
    std::exchange(selecting, {}).Stop();
    if (auto context = std::exchange(selectBuildingContext, nullptr)) context->CancelContext(stayWanted);
}

}  // namespace keepfront
