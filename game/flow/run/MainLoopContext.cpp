/*
 * Runs the game from the opening choice to its final result. ChooseRun settles whether a run comes
 * from the save or is new and leaves the answer in isContinued; SetUpRun reads it to load or build
 * the board, rounds follow until isGameOver, and GameOver fills continueStatus. That status steers
 * two nested loops: endless mode goes back to the rounds on the same board, a retry goes back to
 * SetUpRun without a new choice, and other answers end the context. The steps share the save and
 * the state behind Round(), so their order matters.
 */
#include "game/flow/run/MainLoopContext.h"

#include "engine/core/Preferences.h"
#include "game/board/ZoneFactory.h"
#include "game/board/paths/SectionPatternPathsManager.h"
#include "game/data/ids/HeroesType.h"
#include "game/data/player/HeroData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/CameraControl.h"
#include "game/entities/PlayerEntity.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/RunParts.h"
#include "game/flow/Views.h"
#include "game/flow/WaveScoreService.h"
#include "game/flow/placing/BlueprintHand.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "game/flow/rewards/WaveEndContext.h"
#include "game/flow/run/FoeWays.h"
#include "game/flow/run/NewRun.h"
#include "game/flow/run/RestoredRun.h"
#include "game/flow/run/RoundPhases.h"
#include "game/flow/run/RunDisplay.h"
#include "game/flow/run/SavedRun.h"
#include "game/flow/title/CharacterSelectionContext.h"
#include "game/flow/title/TitleScreenContext.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "game/rewards/SkillService.h"
#include "game/rewards/SpecialRewardService.h"

namespace keepfront {

Routine MainLoopContext::ExecuteCode() {
    CameraControl::Instance().onRequestInputFreeze(false);
    co_await FrameEnd{};
    co_await SectionPatternPathsManager::Instance()->TryCreatePatternsCaching();
    co_await ChooseRun();
    do {
        co_await SetUpRun();
        // A run may have been saved after a won wave but before its reward was taken. The reward
        // is then made up for here, before the first round begins.
        if (Services::WaveScoreService().IsRewardDue()) co_await DisplayReinforcementScreen();
        do {
            while (!isGameOver) co_await PlayRound();
            // After an endless answer the reward screen has set isGameOver back to false, so the
            // loop over the rounds starts again.
            co_await GameOver();
        } while (continueStatus == ContinueStatus::ContinueEndlessMode);
    } while (continueStatus == ContinueStatus::Retry);

    // isWinning and continueStatus come from the last GameOver. Earlier ends of the same context,
    // before a retry or endless mode, leave no trace in the result.
    TypedDataOut = MainLoopContextCompleteData{
        .CompleteType = isWinning ? MainLoopContextCompleteType::Win : MainLoopContextCompleteType::Lose,
        .SelectedContinueStatus = continueStatus,
        .ComesFromFTUE = comesFromFTUE};
    // Comes after both loops, so a retry still finds the same player instance in SetUpRun.
    PlayerEntity::RemoveInstance();
}

// Passes the stop on to whichever inner context is being awaited. A pointer is null while its
// stage hasn't been reached, hence the checks. The base class comes last, when the inner ones have
// been told.
void MainLoopContext::Stop() {
    if (placeTheNewZoneContext) placeTheNewZoneContext->Stop();
    if (waveEndContext) waveEndContext->Stop();
    if (entityLoopContext) entityLoopContext->Stop();
    if (titleScreenContext) titleScreenContext->Stop();
    Services::GamePlayContextService().StopSelectBuildingContext(false);
    Services::GamePlayContextService().StopPlaceBuildingContext(false);
    GameContext::Stop();
}

// -- before the run ------------------------------------------------------------------------

void MainLoopContext::SetPreviousCompleteType(MainLoopContextCompleteType type, bool cameFromFTUE) {
    // Handed to the title screen by ChooseRun, so it has to be set before the context starts.
    previousCompleteType = type;
    comesFromFTUE = cameFromFTUE;
}

// How far the player has come with his lessons. Older ones begin anew. Whoever gets them needs no other
// messages, and whoever is in the middle of a run of his own doesn't need them.
static FtueProgressType ReviewLessons() {
    // Raising this number sends players who are in the middle of their lessons back to the start.
    // Those who have completed them stay as they are.
    constexpr int32_t Version = 2;
    // A hero's name in the save is the sign of a run. The lessons' own hero doesn't count, or a
    // run of lessons would mark them as completed.
    bool hasOwnRun = !Save().HeroType.empty() && Save().HeroType != HeroesType::FtueH01;
    if (Preferences::GetInt("FTUEProgress") == 1 || hasOwnRun)
        Save().FTUEProgress = FtueProgressType::Completed;
    // Stores the new version and compares the old one in one step: a saved 1 gives 1 < 2,
    // outdated; on the next call 2 < 2 is false. It has to happen before the early return, so that
    // the version is written in that case too.
    bool isOutdated = std::exchange(Save().FTUEVersion, Version) < Version;
    FtueProgressType progress = Save().FTUEProgress;
    if (progress == FtueProgressType::Completed || (progress == FtueProgressType::InProgress && !isOutdated))
        return progress;
    // The messages of this flow wait for a progress of 0, 1, 2 or 4. With 5 they are all passed.
    Save().OnBoardingProgress = 5;
    Save().OnBoardingUpgrade = true;
    Save().FTUEProgress = FtueProgressType::Started;
    return FtueProgressType::Started;
}

// Ends when there is a run to continue, or a hero and a difficulty for a new one.
Routine MainLoopContext::ChooseRun() {
    if (Save().MarkAsExpired) {  // the player left without a word when it was over
        Saves().Clean();
        Saves().Save();
    }
    // Goes round again only when the player returns from the character selection to the title.
    // Lessons, a continued run and a finished selection leave the loop.
    while (true) {
        FtueManager::Clear();
        FtueManager::SetActivity(false);
        // ReviewLessons may rewrite FTUEProgress. The test for InProgress below therefore sees the
        // reviewed value: lessons that were just reset to Started begin as a new run, even if the
        // save has a hero.
        if (ReviewLessons() != FtueProgressType::Completed) {
            FtueManager::StartFtue();
            isContinued = Save().FTUEProgress == FtueProgressType::InProgress && !Save().HeroType.empty();
        } else if (Save().IsDecided()) {
            isContinued = true;
            co_await RunDisplay::Instance().showLoadingView();
        } else {
            titleScreenContext = std::make_shared<TitleScreenContext>(
                TitleScreenContextData{.CompleteType = previousCompleteType});
            co_await titleScreenContext->Start();
            // Without a hero in the save there is nothing to continue, whatever was chosen on the
            // title screen.
            isContinued = !titleScreenContext->IsNewGame && !Save().HeroType.empty();
        }
        comesFromFTUE = FtueManager::IsActive();
        if (comesFromFTUE) co_await RunDisplay::Instance().showLoadingView();
        if (isContinued) break;
        if (comesFromFTUE) {
            co_await FtueManager::DispatchFtueEventTask(FtueEvent::InitGameTask);
            break;
        }
        auto selection = std::make_shared<CharacterSelectionContext>();
        co_await selection->Start();
        if (!selection->BackToTitleScreen()) break;
    }
    if (!isContinued) Services::UnlockablesService().CleanUnshownedUnlockedFeatures();
    SkillService& skills = Services::SkillService();
    // The expert score travels in opposite directions: a continued run gives the saved score to
    // the service, a new one writes the service's score into the save. That has to follow Clean,
    // which makes room for the new run.
    if (isContinued) {
        SavedRun::Mend(Save());
        Saves().SecurityCheck();
        Services::UnlockablesService().TakeBackProgress();  // he may have been on the way to a new run
        skills.ExpertScore = Save().CurrentExpertScore;
    } else {
        Saves().Clean();
        Save().DifficultyLevel = GlobalSettingsData::Instance().difficultyLevel;
        Save().CurrentExpertScore = skills.ExpertScore;
    }
}

// -- its beginning -----------------------------------------------------------------------------

Routine MainLoopContext::SetUpRun() {
    isGameOver = isWinning = false;
    RunDisplay::Instance().IN_ROUND = false;
    GlobalSettingsData::Instance().SetRunData(Save().DifficultyLevel);
    GlobalSettingsData::Instance().SetRunDifficulty(Save().DifficultyLevel);
    if (!Save().HeroType.empty()) Round().SetCurrentHeroType(HeroData::ResourceLoad(Save().HeroType));
    ZoneFactory::Instance().Init();
    ZoneManager::Instance()->Reset();
    // The saved zones are loaded onto a board that has just been reset. In the other order the
    // reset would take them away again.
    if (isContinued) ZoneManager::Instance()->LoadData();
    Views::Open(ViewId::GameHUD);
    Views::Open(ViewId::PersistentGameHUDView);
    BlueprintHand::Instance()->SetActive(false);
    NewRun::InitializeCurrencies();
    co_await FrameEnd{};

    // Stays set until the board, the skills and the ways are in place, and is cleared before the
    // figures are restored.
    Saves().IsLoading = isContinued;
    Round().StartNewGame(isContinued ? Save().RoundIndex : 0);
    MessageRelay::Dispatch(GameplayEvent::OnThreatLevelEvaluated);
    PlayerEntity::GetInstance().Initialization();
    if (isContinued) {
        co_await RestoredRun::Load();
    } else {
        co_await NewRun::Create();
    }
    Round().RunData().ApplyRegularModeSkills();
    ZoneManager::Instance()->ApplyMargin();
    Signal<GameplayEvent::GameBegin>::Send(isContinued);
    RunDisplay::Instance().updatedTooltips();
    co_await FoeWays::Find();
    Saves().IsLoading = false;
    if (isContinued) {
        RestoredRun::RestoreFigures();
    } else {
        NewRun::OfferHelp();
        if (Round().hq) Round().hq->CheckUpgradeState();
    }
    co_await RunDisplay::Instance().hideLoadingView();
    co_await Welcome();
    if (!isContinued) {
        Save().HeroType = Round().currentHeroType;  // from now on there is a run to continue
        Saves().Save();
    }
    Saves().SaveCompanion();
    CameraControl::Instance().canUpdate = true;
    // Replaces the false from the top. A continued run whose headquarters is already dead skips
    // the rounds and goes to GameOver at once.
    isGameOver = Round().IsHQDead();
}

// The introduction raises the progress from 0 to 1, and that is the value PlaceZone waits for
// before it explains the zones. Rewards that are still open are awaited in either case.
Routine MainLoopContext::Welcome() {
    if (Save().OnBoardingProgress == 0) {
        co_await RunContext(std::make_shared<OnBoardingPhaseContext>(OnBoardingMessagetype::Intro));
        Save().OnBoardingProgress++;
        Saves().Save();
    }
    co_await Services::SpecialRewardService().WaitForRewards();
}

}  // namespace keepfront
