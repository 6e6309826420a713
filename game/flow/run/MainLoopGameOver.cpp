/*
 * Closes a run: it sums up the figures, records score and unlocks, shows the end and acts on the
 * player's answer. GameOver leads. It first books everything and marks the save as expired, then
 * opens the view and waits until OnGameOverViewClose has put the answer into continueStatus.
 * Endless mode takes the expiry back and fetches the reward that was held off, a retry cleans the
 * save but keeps the challenge, and any other answer wipes it. ExecuteCode reads the same status
 * to decide where to go on.
 */
#include "game/board/FogOfWar.h"
#include "game/data/player/FactionData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/CameraControl.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/RunReports.h"
#include "game/data/signals/RunningGame.h"
#include "game/data/signals/UnlockableServiceEvents.h"
#include "game/entities/PlayerEntity.h"
#include "game/flow/Breakthroughs.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/RunParts.h"
#include "game/flow/Views.h"
#include "game/flow/WaveScoreService.h"
#include "game/flow/run/MainLoopContext.h"
#include "game/flow/run/RunDisplay.h"
#include "game/meta/HighscoreService.h"
#include "game/meta/SettingsDataService.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"
#include "ui/toolkit/GameViewEvent.h"

namespace keepfront {

static int32_t Difficulty() { return GlobalSettingsData::Instance().difficultyLevel; }

static float Production(CurrencyType type) {
    return static_cast<float>(Entities().GetTotalProduction(type, {}));
}

// Gathers the figures for the view while the run still stands. The caller stops the entities
// first, so that they don't change while they are being read.
static GameOverViewDataIn SumUp(bool isWinning) {
    CurrenciesService& currencies = Services::CurrenciesService();
    auto live = [&](CurrencyType type) { return currencies.Get(CurrencySpace::Live, type); };
    // PathType is passed one higher than the enum's value, so a 0 arrives as 1.
    GameOverViewDataIn data{.Win = isWinning,
                            .RoundIndex = Round().roundIndex,
                            .HeroType = Round().currentHeroType,
                            .FactionType = Round().currentFactionType,
                            .RunData = &Round().RunData(),
                            .PathType = static_cast<int32_t>(Round().currentHQPathType) + 1,
                            .Doctrines = Services::SkillService().OwnedDoctrines(),
                            .Buildings = BuildingFigures::OfAll(),
                            .Breakthroughs = Breakthroughs::OfRun()};
    data.ResourceData = {.supply = live(CurrencyType::Supply),
                         .supplyProduction = Production(CurrencyType::Supply),
                         .reconnaissance = live(CurrencyType::Reconnaissance),
                         .reconnaissanceProduction = Production(CurrencyType::Reconnaissance),
                         .tech = live(CurrencyType::Tech)};
    // Without a headquarters the hit points keep their defaults. The sprite comes from the faction
    // and is set either way.
    if (const BuildingEntity* hq = Round().hq) data.HQData = {.hp = hq->hp, .maxHp = hq->MaxHp()};
    data.HQData.sprite = FactionData::ResourceLoad(Round().currentFactionType)->factionHQSprite;
    // The damage stands if the run was won or this round was fought. If the last fought round is 6
    // and the run ends in round 7, it belongs to the wave before and is set to zero below.
    if (isWinning || Save().FoughtRound == Round().roundIndex) return data;
    // Between two waves he has given up the next one. Nobody has fought in it.
    for (BuildingFigures& one : data.Buildings) one.damage = 0;
    return data;
}

// The next difficulty, and from High Seas on the endless mode.
static void UnlockWhatFollows() {
    constexpr int32_t UNLOCK_ENDLESS_LEVEL = 4;
    UnlockablesService& unlocks = Services::UnlockablesService();
    // The highest difficulty there is, taken from the run data rather than from a constant, so a
    // new entry extends the range by itself.
    int32_t hardest = 0;
    for (const RunData* run : GlobalSettingsData::Instance().runDatas)
        hardest = std::max(hardest, run->difficultyValue);
    // With a hardest value of 6, a win on level 6 still passes, for 5 < 6, while a level 7 would
    // not. The lessons' run opens no difficulty, but its victory is counted below.
    if (!GlobalSettingsData::Instance().IsFTUE() && Difficulty() - 1 < hardest)
        unlocks.UnlockDifficultyLevel(Difficulty());
    if (Difficulty() >= UNLOCK_ENDLESS_LEVEL) unlocks.UnlockEndlessMode();
    unlocks.UpdateVictoryCount(1);
}

// Lessons that were repeated open nothing.
static void TellUnlocks(bool isWinning) {
    // Leaves before both branches, so neither a victory nor a defeat is reported. GameOver sends
    // ExpeditionEnded regardless.
    if (!Services::ProgressDataService().ProgressSaveData().IsSaveAllowed) return;
    if (isWinning) {
        UnlockWhatFollows();
        GameplayUnlockMessages::ExpeditionWon(Round().currentHeroType, Difficulty());
    } else {
        GameplayUnlockMessages::ExpeditionLost();
    }
}

// The run is over, unless the player goes on endlessly. Whatever he chooses, he first sees what he has done.
Routine MainLoopContext::GameOver() {
    RunDisplay& display = RunDisplay::Instance();
    // Rounds end either because the headquarters fell or because StartNewRound had no further
    // round. If it still stands here, the run is won.
    isWinning = !Round().IsHQDead();
    Entities().StopTheEntityUpdater();
    display.IN_ROUND = false;
    Services::GamePlayContextService().StopSelectBuildingContext(false);
    Services::WaveScoreService().OnGameCompleted();
    GameOverViewDataIn data = SumUp(isWinning);
    SettingsDataService& settings = Services::SettingsDataService();
    settings.GameComplete();
    RunReports::Instance().onGameOver();
    // The view answers through this callback. It does no more than set continueStatus; the work is
    // done further down, once the waiting loops have seen the change.
    data.OnGameOverViewClose =
        IfStillHere([this](const GameOverViewDataOut& answer) { OnGameOverViewClose(answer); });
    // Read before the reset, for endless mode gives the player his old speed back.
    int32_t speed = Entities().SpeedMultiplierIndex();
    Entities().ResetSpeedMultiplier();
    display.stopAnimations();
    Views::Close(ViewId::PersistentGameHUDView);
    // Closed before it is opened anew. Otherwise a view left from an earlier end of this run could
    // satisfy the wait for IsOpen below.
    Views::Close(ViewId::GameOverView);
    // All that the run has earned is in the books before the player sees its end: he may leave in any way.
    if (isWinning) settings.UpdateHeroMaxLevelAchieved(Round().currentHeroType, Difficulty());
    SetHighscore();
    TellUnlocks(isWinning);
    std::vector<std::string> buildings;
    for (BuildingEntity* building : Entities().Buildings()) buildings.push_back(building->buildingType);
    // Only a victory completes the lessons. It is noted before the save is backed up below.
    if (isWinning && FtueManager::IsActive()) Save().FTUEProgress = FtueProgressType::Completed;
    GameplayUnlockMessages::ExpeditionEnded(buildings);
    // SaveWonWave had set this so that a player who left would come back to his victory. From here
    // on it has been delivered.
    Save().IsVictoryDue = false;
    // If the player leaves without answering, the next ChooseRun finds the mark and cleans the
    // save. ContinueEndlessly removes it again.
    Saves().MarkAsExpired();
    Services::UnlockablesService().WritePlayerPrefsBackup();
    Saves().WritePlayerPrefsBackup();
    settings.WritePlayerPrefsBackup();
    co_await Seconds(0.1f);

    // In endless mode GameOver runs a second time and still finds the old answer here. Without the
    // reset both waits would end at once and the old answer would count again.
    continueStatus = ContinueStatus::None;
    CameraControl::Instance().onRequestInputFreeze(true);
    Views::Open(ViewId::GameOverView, std::move(data));
    // Waits until the view is up, or until an answer has already come. After that the other views
    // are closed, so that nothing lies over the end screen.
    while (!Views::IsOpen(ViewId::GameOverView) && continueStatus == ContinueStatus::None)
        co_await NextFrame{};  // the crates may still be leaving
    for (int32_t view :
         {ViewId::ThreatReportView, ViewId::ExpertModeView, ViewId::BuildingView, ViewId::SellConfirmView})
        Views::Close(view);
    MessageRelay::Dispatch(GameplayMobileEvent::InteractedWithSomething);
    MessageRelay::Dispatch(GameViewEvent::CancelTooltip);
    display.updatedTooltips();
    while (continueStatus == ContinueStatus::None) co_await NextFrame{};
    CameraControl::Instance().onRequestInputFreeze(false);

    // Endless mode keeps the board and the save. A retry leaves the building of the new board to
    // SetUpRun. Quit and the return to the title share the last branch, for both give up the run
    // for good.
    if (continueStatus == ContinueStatus::ContinueEndlessMode) {
        Entities().SetSpeedMultiplier(speed);
        co_await ContinueEndlessly();
    } else if (continueStatus == ContinueStatus::Retry) {
        Retry();
        co_await FrameEnd{};  // with its buildings goes what they have changed for all
    } else {
        // The score lives in the service and not just in the save, so Clean alone would let it
        // pass into the next new run.
        Services::SkillService().ExpertScore = 0;
        Saves().Clean();
        Saves().Save();
        MessageRelay::Dispatch(UnlockableServiceEvents::SaveData);
        co_await FrameEnd{};
    }
}

// Translates the way the view was closed into a continueStatus. Unknown leaves it at None, and
// GameOver goes on waiting.
void MainLoopContext::OnGameOverViewClose(const GameOverViewDataOut& answer) {
    switch (answer.CloseType) {
        case WindowCloseType::Unknown:
            break;
        case WindowCloseType::Continue:
            continueStatus = ContinueStatus::ContinueEndlessMode;
            break;
        case WindowCloseType::Retry:
            continueStatus = ContinueStatus::Retry;
            break;
        case WindowCloseType::Return:
            continueStatus = ContinueStatus::ReturnToTitleScreen;
            break;
        case WindowCloseType::Quit:
            continueStatus = ContinueStatus::Quit;
            break;
    }
}

// Whoever goes on endlessly after a victory has one entry, of the better end.
void MainLoopContext::SetHighscore() const {
    constexpr int32_t ExpertLevel = 6;
    // The score is rounded to a whole number before it is compared. The modifier count applies to
    // the expert level alone; elsewhere it is -1, which can't be mistaken for a count of 0.
    const HighScore reached{
        .HeroId = Round().currentHeroType,
        .WaveId = Round().roundIndex,
        .Score = std::nearbyint(Services::WaveScoreService().TotalScore()),
        .Dead = !isWinning,
        .Endless = Round().isEndlessMode,
        .FrontierModCount = Difficulty() == ExpertLevel ? Services::SkillService().ExpertScore : -1};
    // A reference into the service: the assignment at the end changes the entry kept there, and
    // the next end of this run is measured against it.
    std::optional<HighScore>& known = Services::WaveScoreService().OwnHighscore();
    // Only a strictly better score counts: with 1200 known, 1200 changes nothing and 1201 replaces
    // it. Without an entry it has to be above 0. Difficulties below 2 are not recorded.
    if (reached.Score <= (known ? known->Score : 0) || Difficulty() < 2) return;
    if (known) Services::HighscoreService().RemoveHighscore(Difficulty(), *known);
    Services::HighscoreService().RegisterHighscore(Difficulty(), reached);
    known = reached;
}

Routine MainLoopContext::ContinueEndlessly() {
    // Set before SaveWonWave, which asks StartNewRound once more. Only if that now says yes is a
    // reward due, and without one the reinforcement screen returns at once.
    Round().isEndlessMode = true;
    Round().RunData().ApplyEndlessModeSkills();
    // Has to be lifted before SaveWonWave writes the save. Otherwise the next start would take the
    // run for finished and clean it away.
    Save().MarkAsExpired = false;
    co_await SaveWonWave();
    co_await DisplayReinforcementScreen();
}

// The same hero and difficulty, with the same challenges, on another board.
void MainLoopContext::Retry() {
    MessageRelay::Dispatch(GameplayEvent::OnRetry);
    Services::GamePlayContextService().LeaveRun(true);
    CameraControl::Instance().onRetry();

    // Copied before Clean and put back after it. The hero isn't among them: SetUpRun writes him
    // into the save again from Round() once the new board stands.
    int32_t level = Save().DifficultyLevel, score = Save().CurrentExpertScore;
    std::vector<std::string> challenges = Save().OwnedExpertSkills;
    Saves().Clean();
    Save().DifficultyLevel = level;
    Save().CurrentExpertScore = score;
    Save().OwnedExpertSkills = std::move(challenges);
    Saves().Save();
    MessageRelay::Dispatch(UnlockableServiceEvents::SaveData);
    // The run may have begun from a save. Without this SetUpRun would try to restore one that has
    // just been cleaned.
    isContinued = false;
    if (FtueManager::IsActive()) FtueManager::ForceStartFtue();
}

}  // namespace keepfront
