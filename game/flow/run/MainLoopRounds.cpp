/*
 * Plays one round after the other: opening and income, a new zone, preparation, the wave, and the
 * reward. PlayRound calls the steps in this order, and the flags IsRoundBeginSent, ZonePlaced and
 * IsRewardDue record how far a round has come, so that a reloaded save neither repeats nor skips a
 * step. SaveWonWave and DisplayReinforcementScreen reset them for the next round. The headquarters
 * may die in between, so most steps ask for it again before they wait or save.
 */
#include "engine/Application.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/RunReports.h"
#include "game/data/signals/UnlockableServiceEvents.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/RunParts.h"
#include "game/flow/Views.h"
#include "game/flow/WaveScoreService.h"
#include "game/flow/placing/BlueprintHand.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "game/flow/rewards/WaveEndContext.h"
#include "game/flow/run/MainLoopContext.h"
#include "game/flow/run/RoundPhases.h"
#include "game/flow/run/RunDisplay.h"
#include "game/rewards/SpecialRewardService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffectsService.h"

namespace keepfront {

static GamePlayContextService& Contexts() { return Services::GamePlayContextService(); }
static const GeneralSettingsData& Settings() { return GlobalSettingsData::Instance().generalSettings; }

Routine MainLoopContext::PlayRound() {
    FtueManager::UpdateCurrentStep();
    // SaveWonWave asks the same question after a wave, even twice in one fight. StartNewRound
    // therefore has to bear repeated calls between two rounds.
    if (!Round().StartNewRound()) {
        isGameOver = true;
        canBePaused = false;
        co_return;
    }
    co_await BeginRound();
    co_await PlaceZone();
    co_await Prepare();
    co_await FightWave();
    co_await CloseRound();
}

Routine MainLoopContext::BeginRound() {
    // Pausing is possible from here until CloseRound, that is, not during the reward.
    canBePaused = true;
    RunReports::Instance().onRoundOpened();
    Services::CurrenciesService().StartNewWave();
    Services::WaveScoreService().OnWaveRoundStart();
    // The threats are evaluated before they are reported, and before the lessons and the zone
    // placement that follow.
    Services::EnemySwarmService().EvaluateThreatLevels(Round().roundIndex);
    RunReports::Instance().onThreatsEvaluated(Round().roundIndex);
    Zones().DisableAllZoneBasement();
    co_await FtueManager::DispatchFtueEventTask(FtueEvent::RoundBeginTask);

    // A save that was made since then has paid the round's income.
    if (!Save().IsRoundBeginSent) MessageRelay::Dispatch(GameplayEvent::RoundBegin);
    Round().begunRound = Round().roundIndex;
    // Reaches the disk with the next save, for example after the zone has been placed. Whoever
    // reloads that one doesn't get RoundBegin a second time.
    Save().IsRoundBeginSent = true;
    Zones().RoundBegin();
    co_await Services::SpecialRewardService().WaitForRewards();
    MessageRelay::Dispatch(GameplayEvent::ThreatUpdate);
}

// -- the land ---------------------------------------------------------------------------------

static bool IsNewThreatRound() {
    // Waves count from 1 and rounds from 0: round 4 is wave 5 and looks for a threat whose
    // availability is 5. The first wave never counts as new.
    int32_t wave = Round().roundIndex + 1;
    return wave > 1 && std::ranges::any_of(GlobalSettingsData::Instance().ThreatLevels(),
                                           [=](auto& level) { return level.Availability() == wave; });
}

// Each comes once, and doesn't keep the player from playing.
void MainLoopContext::ShowOnBoardingMessage(OnBoardingMessagetype type) {
    Views::Open(ViewId::OnBoardingView, OnBoardingViewData{.type = type});
    // Saved at once, so that leaving now doesn't bring the same message back.
    Save().OnBoardingProgress++;
    Saves().Save();
}

Routine MainLoopContext::PlaceZone() {
    // A nest takes precedence: if both kinds fall on this round, only the nest is placed.
    bool isNest = Round().IsNestZonePlaceRound();
    // ZonePlaced keeps a reloaded round from handing out a second zone.
    bool isDue = (isNest || Round().IsZonePlaceRound()) && !Save().ZonePlaced;
    if (isDue && IsNewThreatRound()) co_await RunDisplay::Instance().waitForEndOfIncomingMessage();
    // Sent in every round, even if no zone is due.
    MessageRelay::Dispatch(GameplayEvent::ZonePlacement);
    if (!isDue) co_return;

    PlaceZoneContextData data = isNest ? Zones().InstantiateNewPlaceNestZoneContextData(false)
                                       : Zones().InstantiateNewPlaceZoneContextData(false);
    // Takes the foremost nest type off the list, in nest rounds alone. It needs at least one entry
    // there, and it has to run on both ways out, or the same type would stay in front for the next
    // nest.
    auto findNest = [&] {
        if (isNest) Round().nextNestZoneTypes.erase(Round().nextNestZoneTypes.begin());
    };
    if (!data.ZoneToPlace) co_return findNest();
    // One forced entry for each zone in turn: with two entries the first two zones get them, and
    // from the third on the choice is free.
    const auto& forced = Settings().neutralTypesDebug;
    if (currentNeutralBuildingIndex < forced.size())
        data.ForcedNeutralBuildingIdDebug = forced[currentNeutralBuildingIndex];
    currentNeutralBuildingIndex++;
    // Raises the progress from 1 to 2, and the next line from 4 to 5. The first can't trigger the
    // second in the same round.
    if (Save().OnBoardingProgress == 1) ShowOnBoardingMessage(OnBoardingMessagetype::ZoneExpansion);
    if (Save().OnBoardingProgress == 4) ShowOnBoardingMessage(OnBoardingMessagetype::Reroll);
    // Held in a member rather than a local, so that Stop can reach it while it is awaited.
    // Afterwards it is emptied.
    placeTheNewZoneContext = std::make_shared<PlaceTheNewZoneContext>(std::move(data));
    co_await placeTheNewZoneContext->Start();
    placeTheNewZoneContext = nullptr;

    findNest();
    // The flag is set and the pending zone cleared before the save, so that both reach the disk
    // together.
    Save().ZonePlaced = true;
    Save().ZoneToPlace.ZoneId.clear();
    Saves().Save();
    Saves().SaveCompanion();
    MessageRelay::Dispatch(UnlockableServiceEvents::SaveData);
}

// -- the wave ---------------------------------------------------------------------------------

static bool IsWaveSkipped() { return Round().roundIndex < Settings().nbOfWaveToSkip; }

Routine MainLoopContext::Prepare() {
    MessageRelay::Dispatch(GameplayEvent::PreparationPhaseBegin);
    Contexts().StartSelectBuildingContext();
    BlueprintHand::Instance()->SetActive(true);
    while (Round().automaticNextWave && !Application::IsFocused()) co_await NextFrame{};  // he isn't there
    // No preparation for skipped waves, with automatic waves, or once the headquarters is dead.
    // The building context has already been started and stays open during the fight.
    if (IsWaveSkipped() || Round().automaticNextWave || Round().IsHQDead()) co_return;
    // Unlike the messages on the land, this one is awaited: the preparation begins only after it.
    if (Save().OnBoardingProgress == 2) {
        co_await RunContext(std::make_shared<OnBoardingPhaseContext>(OnBoardingMessagetype::ThreatReport));
        Save().OnBoardingProgress++;
        Saves().Save();
    }
    co_await RunContext(std::make_shared<PreparationPhaseContext>());
}

Routine MainLoopContext::FightWave() {
    // With 3 waves to skip, rounds 0, 1 and 2 end here. They are still saved as won, so the reward
    // follows as usual.
    if (IsWaveSkipped()) {
        Round().CheatEndOfWave();
        co_return co_await SaveWonWave();
    }
    RunDisplay::Instance().IN_ROUND = true;
    // The player may have lost the headquarters during the preparation. Then there is nothing to
    // fight for.
    if (!Round().IsHQDead()) {
        entityLoopContext = std::make_shared<EntityLoopContext>();
        co_await entityLoopContext->Start();
        // Empties the member first and then stops the context, so MainLoopContext::Stop can't come
        // upon one that is already finished.
        std::exchange(entityLoopContext, nullptr)->Stop();
    }
    auto isBusy = [] {
        return Views::IsOpen(ViewId::BuildingView) || Views::IsOpen(ViewId::SellConfirmView);
    };
    // Saves the outcome at once, before the pause and before the wait for open building views.
    // Leaving during either can't undo the wave.
    co_await SaveWonWave();
    if (!Round().IsHQDead()) co_await Seconds(1);
    while (isBusy() && !Round().IsHQDead()) co_await FrameEnd{};
    co_await SaveWonWave();  // he may have built or sold something since
}

// Decided is decided: whoever leaves from now on comes back to the news of this wave and to its crates, or to
// his victory. Lessons begin again with their round.
Routine MainLoopContext::SaveWonWave() {
    // Done even after a defeat. Everything below is for a wave that was held off.
    Entities().PurgeRoundEntities();
    if (Round().IsHQDead()) co_return;
    Services::GameEffectsService().UpdateAllScaleEffect();  // it counts as well
    // The save keeps weapons as they are. By then, what was built last has brought its effects, and what came
    // for the wave alone has taken its own along.
    for (int frames = 0; frames < 2; frames++) co_await NextFrame{};
    // The answer splits into two flags: if the run goes on, a reward is due; if not, the victory
    // is. Exactly one of them is set.
    const bool goesOn = Round().StartNewRound();
    Services::WaveScoreService().IsRewardDue() = goesOn;
    Save().IsVictoryDue = !goesOn;
    // Clears the way for the next round, which may then pay its income and place its zone again.
    Save().IsRoundBeginSent = Save().ZonePlaced = false;
    // Comes after the flags, since the rounds of the lessons need them too. Only the writing is
    // left out.
    if (FtueManager::IsActive()) co_return;
    Saves().Save(Round().roundIndex);
    Saves().SaveCompanion();
}

Routine MainLoopContext::CloseRound() {
    Contexts().StopSelectBuildingContext(false);
    BlueprintHand::Instance()->SetActive(false);
    canBePaused = false;
    co_await DisplayReinforcementScreen();
    Entities().StopAllSpawnRoutines();
}

// The player's reward. After the last wave there is none, unless he goes on. Who gives up before he has
// chosen has held off the wave all the same.
Routine MainLoopContext::DisplayReinforcementScreen() {
    Entities().StopTheEntityUpdater();
    // Updated before the early return, for PlayRound's loop and ContinueEndlessly rely on it even
    // when no reward is due.
    isGameOver = Round().IsHQDead();
    if (!Services::WaveScoreService().IsRewardDue()) co_return;
    Entities().BlockCurrentBuildingsCancelOption();
    // With a dead headquarters the choice is left out, but the round is still closed properly
    // below.
    if (!isGameOver) {
        Contexts().StartSelectBuildingContext();
        waveEndContext = std::make_shared<WaveEndContext>();
        co_await waveEndContext->Start();
        waveEndContext = nullptr;
    }

    RunDisplay::Instance().IN_ROUND = false;
    co_await Services::SpecialRewardService().WaitForRewards();
    // IsRewardDue is cleared only now, after the choice and the waiting, so an interrupted reward
    // is still due.
    Save().IsRoundBeginSent = Save().ZonePlaced = Services::WaveScoreService().IsRewardDue() = false;
    MessageRelay::Dispatch(GameplayEvent::RoundEnd);
    GameplayUnlockMessages::WaveEnded(Round().currentHeroType, Round().roundIndex);
    // Asked again, because the player may have given up during the choice. In that case the run
    // isn't saved as one to continue.
    isGameOver = Round().IsHQDead();
    if (isGameOver) co_return;
    for (int frames = 0; frames < 2; frames++)
        co_await NextFrame{};  // until all that it brought has an effect
    co_await Services::SpecialRewardService().WaitForRewards();
    // ChooseRun continues lessons only if they are InProgress. With Started they would begin anew
    // after a restart.
    if (Save().FTUEProgress == FtueProgressType::Started)
        Save().FTUEProgress = FtueProgressType::InProgress;  // the lessons can go on from here
    Saves().Save(Round().roundIndex);
    Saves().SaveCompanion();
    MessageRelay::Dispatch(UnlockableServiceEvents::SaveData);
}

}  // namespace keepfront
