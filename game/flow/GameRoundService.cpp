/*
 * Keeps the state of a run and leads it through its waves. StartNewGame sets up seed, round and
 * transactions; StartNewWave then runs one wave to its end and moves roundIndex on if the
 * headquarters still stands. Other code reads this state through the functions that Initialize
 * puts into RunningGame. GameOver only closes the accounts of a run, while Reset stops a wave that
 * may still be going on.
 */
#include "framework/logging/LoggingExtensions.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/time/TimeManager.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/HeroData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/WaveClock.h"
#include "game/flow/Breakthroughs.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/RunParts.h"
#include "game/flow/WaveScoreService.h"
#include "game/flow/placing/SelectBuildingContext.h"
#include "game/flow/run/RunDisplay.h"
#include "game/meta/SettingsDataService.h"
#include "game/rewards/SkillService.h"
#include "game/rewards/SpecialRewardService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffectsService.h"
#include "game/rules/RandomService.h"
#include "game/saved/ProgressSaveData.h"

namespace keepfront {

static const GeneralSettingsData& Settings() { return GlobalSettingsData::Instance().generalSettings; }

Routine GameRoundService::Initialize(const Dependencies&) {
    RunningGame& game = RunningGame::Get();
    game.roundIndex = [this] { return roundIndex; };
    // Once a round has brought its income, the next one counts: with roundIndex 3 and begunRound 3
    // it is 4, with begunRound 2 it is still 3.
    game.nextRound = [this] { return roundIndex + (begunRound == roundIndex ? 1 : 0); };
    game.isWaveInProgress = [this] { return isWaveInProgress && !EntityManager::Instance()->IsPaused(); };
    game.isEndless = [this] { return isEndlessMode; };
    game.hqTension = [this] { return hqTension; };
    game.faction = [this] { return currentFactionType; };
    game.hero = [this] { return currentHeroType; };
    // The explicit return type hands out the list itself; a plain lambda would return a copy.
    game.nextNestZones = [this]() -> auto& { return nextNestZoneTypes; };
    hqTension = Settings().tensionMinimum;
    previousTimeStamp = TimeManager::CurrentTime();
    co_await NextFrame{};
}

void GameRoundService::Dispose() { Reset(); }

const RunData& GameRoundService::RunData() const { return *GlobalSettingsData::Instance().runData; }
bool GameRoundService::IsZonePlaceRound() const { return Settings().IsZonePlacementRound(roundIndex); }

// -- the run -------------------------------------------------------------------------

void GameRoundService::StartNewGame(int32_t startingRoundIndex) {
    roundIndex = startingRoundIndex;
    // Matches no round, so the first one counts as not yet begun.
    begunRound = -1;
    PutCurrentIndexToLastIndex = false;
    // A saved seed gives a restored run its old board. If there is none, or it can't be read, new
    // seeds are made, and a lesson may then replace them; whatever holds in the end is saved
    // below.
    if (Save().EncodedSeed.empty() || !RandomService::TrySetEncodedSeed(Save().EncodedSeed)) {
        RandomService::GenerateSeeds();
        FtueManager::DispatchFtueEvent(FtueEvent::UpdateRandomSeed);  // lessons have a board of their own
    }
    Log::Info("{}", roundIndex == 0 ? "NEW GAME STARTED !" : "GAME RESTORED !");
    Log::Info("GAME ID : {}", RandomService::GetEncodedSeed());
    Save().EncodedSeed = RandomService::GetEncodedSeed();
    isHQDestroyed = false;
    nextNestZoneTypes = Save().NextNestZoneTypes;

    recurringTransactions.clear();
    for (const RecurringTransactionData& data : RunData().recurringTransactions) {
        // Held by pointer, so that a transaction stays at its address when the list grows after it
        // has registered.
        recurringTransactions.push_back(std::make_unique<RecurringTransaction>(data));
        recurringTransactions.back()->RegisterMessage();
    }
    Services::GameEffectsService().StartNewGame();
    Services::CurrenciesService().StartNewGame();
    // Time that passed before the run began doesn't count as played in it.
    previousTimeStamp = TimeManager::CurrentTime();
}

void GameRoundService::GameOver() {
    SaveGameTime();
    recurringTransactions.clear();
}

// A clock that was set back takes nothing away.
void GameRoundService::SaveGameTime() {
    DateTime now = TimeManager::CurrentTime();
    // The stamp moves on with each call, so no span is counted twice: 150 seconds after the last
    // call, 150 are added. If the clock went back by 60, nothing is added, but counting goes on
    // from the new time.
    double seconds = (now - std::exchange(previousTimeStamp, now)).Seconds();
    SettingsDataService& settings = Services::SettingsDataService();
    settings.SettingsSaveData().cumulativePlayTime += static_cast<int32_t>(std::max(seconds, 0.0));
    settings.Save();
}

void GameRoundService::Reset() {
    // The wave goes first, as its routines read what is cleared here. The round numbers stay until
    // StartNewGame sets them.
    StopWave();
    hqTension = 0;
    recurringTransactions.clear();
    nextNestZoneTypes.clear();
}

void GameRoundService::SetCurrentHeroType(const HeroData& hero) {
    currentHeroType = hero.name;
    currentFactionType = hero.factionType;
}

void GameRoundService::EnableHeroAndFactionDoctrines() {
    const HeroData& hero = HeroData::ResourceLoad(currentHeroType);
    for (const auto& skill : hero.startingSkills) AddPublicSkill(*skill);
    for (const auto& skill : hero.factionType->startingSkills) AddPublicSkill(*skill);
}

void GameRoundService::AddPublicSkill(const SkillData& skill) {
    // The list is part of the save, so a skill that has expired doesn't come back when the run is
    // restored.
    if (std::ranges::count(Save().ExpiredSkills, skill.name)) return;
    auto added = std::make_shared<Skill>(skill);
    // Has to come before the pointer is moved away below.
    added->ApplyEffects();
    Services::SkillService().AddOtherPublicSkill(std::move(added));
}

void GameRoundService::SetHQ(GameEntity& building) {
    auto* entity = dynamic_cast<BuildingEntity*>(&building);
    // Anything but a building is logged, and the previous headquarters stays.
    if (!entity) return LogError(*this, "Invalid HQ assigned (" + building.name + ")");
    hq = entity;
    hq->OnDestroyEvent += [this](GameEntity&) { isHQDestroyed = true; };
    // The damage noted from here on decides in EndWave whether the tension rises or falls.
    Breakthroughs::Watch(*hq);
}

// -- its rounds ------------------------------------------------------------------------

bool GameRoundService::StartNewRound() const {
    if (!isEndlessMode) return !RunData().IsLastRegularWave(roundIndex);
    int32_t limit = Settings().endlessWaveLimit;
    // Zero means no limit. With a limit of 50, index 49 still gets its round and 50 doesn't.
    return limit == 0 || roundIndex < limit;
}

Routine GameRoundService::StartNewWave() {
    // The wave has a handle of its own, so that StopWave can end it and Hold can halt it while the
    // caller waits.
    wave = Routines::Start(Wave());
    GamePlayContextService::Hold(wave);
    co_await wave;
}

Routine GameRoundService::Wave() {
    SaveGameTime();
    EntityManager& entities = *EntityManager::Instance();
    entities.KillLaetissaEntities();
    MessageRelay::Dispatch(GameplayEvent::WaveBegin);
    entities.UpdateBulletPools();
    Breakthroughs::BeginWave();
    Save().FoughtRound = roundIndex;
    // Set after WaveBegin has gone out, so its listeners still find no wave in progress.
    isWaveInProgress = true;
    entities.lanes = Random(roundIndex);
    entities.StartTheEntityUpdater();
    if (SelectBuildingContext::IsWanted()) Services::GamePlayContextService().StartSelectBuildingContext();
    eachSecond = Routines::Start(EachSecondUpdate());

    // The index counts from 0 and waves from 1: at index 0 the score of wave 1 is asked for.
    co_await Services::EnemySwarmService().SendEnemySwarms(Settings().GetInvasionScore(roundIndex + 1));
    co_await entities.WaitEndOfWave();
    eachSecond.Stop();

    // With the headquarters lost there is no score, no reward and no WaveEnd, and roundIndex stays
    // at the round that was lost.
    if (!IsHQDead()) {
        Services::WaveScoreService().OnWaveRoundEnd();
        // Waited for twice: first for rewards from the wave itself, then for those that listeners
        // of WaveEnd may add. The index moves only afterwards, so these listeners still see the
        // round just fought.
        co_await Services::SpecialRewardService().WaitForRewards();
        MessageRelay::Dispatch(GameplayEvent::WaveEnd);
        co_await Services::SpecialRewardService().WaitForRewards();
        // The flag works once. With 30 regular waves, index 7 becomes 30 if it is set and 8 if
        // not.
        roundIndex =
            std::exchange(PutCurrentIndexToLastIndex, false) ? RunData().regularWaveCount : roundIndex + 1;
    }
    isWaveInProgress = false;
}

Routine GameRoundService::EachSecondUpdate() {
    const EntityManager& entities = *EntityManager::Instance();
    // Counts from a fixed start, so delays don't add up: begun at 12.4 it aims at 13.4 and 14.4,
    // even if it wakes late in between. It has no end of its own; Wave or StopWave stops it.
    for (double next = entities.GameTime() + 1;; next++) {
        co_await WaitUntil(next);
        MessageRelay::Dispatch(GameplayEvent::EachSecondInWavePhase);
    }
}

void GameRoundService::StopWave() {
    wave.Stop();
    // The ticks are a routine of their own and have to be stopped separately.
    eachSecond.Stop();
    isWaveInProgress = false;
}

// A scratch calms nobody: else it would pay to let one of them in. Lessons make nobody bold.
void GameRoundService::EndWave() {
    if (GlobalSettingsData::Instance().IsFTUE()) return;
    // With 2000 hit points and a calmingLoss of 10, the wave must have cost at least 200 to lower
    // the tension by one; 150 raises it. Without a headquarters it rises as well.
    const bool isHurt = hq && Breakthroughs::DamageOfWave() >= hq->MaxHp() * Settings().calmingLoss / 100;
    hqTension =
        std::clamp(hqTension + (isHurt ? -1 : 1), Settings().tensionMinimum, Settings().tensionMaximum);
    Save().HqTension = hqTension;
}

void GameRoundService::ReloadHqTension() { hqTension = Save().HqTension; }

void GameRoundService::ApplyAutomaticNextWave(bool isAutomatic) {
    automaticNextWave = isAutomatic;
    RunDisplay::Instance().onAutoStartWave(isAutomatic);
}

void GameRoundService::SetRound(int32_t round) {
    // Takes the round as counted from 1: round 5 becomes index 4.
    roundIndex = round - 1;
    RunDisplay::Instance().onRoundSet();
}

void GameRoundService::CheatEndOfWave() {
    // Sent before the index moves, as in Wave, so that listeners see the round that is ending.
    MessageRelay::Dispatch(GameplayEvent::WaveEnd);
    roundIndex++;
}

}  // namespace keepfront
