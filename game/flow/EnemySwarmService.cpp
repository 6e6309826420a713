/*
 * Picks the swarms of a run and turns each wave's invasion score into a timed list of them. When a
 * game begins, each threat level gets its predetermined swarms; EvaluateThreatLevels then makes
 * them available or takes them away as the rounds pass, and has to run before a wave is bought.
 * SendEnemySwarms buys the wave, sizes the pools and starts one EnemySwarm after another. A
 * level's swarmSpawned links the steps: it is reset each round, and buying raises it to keep the
 * levels near their weights. Swarms with lasting effects are kept after their last foe, until
 * CleanUp.
 */
#include "game/flow/EnemySwarmService.h"

#include "framework/logging/LoggingExtensions.h"
#include "framework/pool/PoolManager.h"
#include "game/Services.h"
#include "game/board/paths/PathsManager.h"
#include "game/data/CharacterPool.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/GameplayUnlockEvent.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/InVain.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/flow/GameRoundService.h"
#include "game/rules/RandomService.h"
#include "game/saved/ProgressSaveComponent.h"

namespace keepfront {

// To which extra swarms belong.
static const ThreatLevelData& NoThreat() {
    // Swarms keep a reference to their level's data, so this one has to be static and not a
    // temporary.
    static const ThreatLevelData none;
    return none;
}

Routine EnemySwarmService::Initialize(const Dependencies&) {
    MessageRelay::Register<GameplayEvent>(this);
    // The callbacks hold this service and look at its state when they are asked, not when they are
    // set.
    RunningGame::Get().isSwarmReady = [this] { return isSwarmReady; };
    RunningGame::Get().isWaveAThreat = [this](int32_t wave) { return IsWaveAThreat(wave); };
    RunningGame::Get().announcedFoes = [this] { return AnnouncedFoes(); };
    keepfront::WillCome() = [this](auto& isLikeThis) { return WillCome(isLikeThis); };
    co_await NextFrame{};
}

void EnemySwarmService::Dispose() {
    MessageRelay::Unregister<GameplayEvent>(this);
    CleanUp();
}

void EnemySwarmService::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == GameplayEvent::WaveBegin) isSwarmReady = false;
    if (message != GameplayEvent::GameBegin) return;
    // The old threats must go first, because InitializeThreatLevel does nothing while there are
    // any. Restoring comes last, as it looks through the levels that have just been filled.
    CleanUp();
    InitializeThreatLevel();
    if (RunningGame::Get().isLoading()) RestoreThreats();
}

void EnemySwarmService::CleanUp() {
    // This comes before the loop below: it can still move swarms that have just ended to the
    // finished ones, and their effects have to be removed as well.
    CancelActiveEnemySwarms();
    for (auto& swarm : std::exchange(finishedEnemySwarms, {})) swarm->RemoveAllEffectCreated();
    threatLevels.clear();
    isSwarmReady = false;
    // The pools of the last wave's characters are set to zero, and the exchange forgets them, so a
    // second call finds nothing left to do.
    for (auto& [character, count] : std::exchange(lastPooledEnemies, {}))
        PoolManager::SetPoolCountTo<CharacterEntity>(0, PoolOf(character));
}

// -- the run's threats -------------------------------------------------------------

void EnemySwarmService::InitializeThreatLevel() {
    if (!threatLevels.empty()) return;
    for (const ThreatLevelData& data : GlobalSettingsData::Instance().ThreatLevels()) {
        auto level = std::make_unique<ThreatLevel>(data);
        // The level joins the list only after its selection, so the search for swarms already
        // taken sees just the earlier levels.
        SelectPredeterminedSwarm(*level);
        threatLevels.push_back(std::move(level));
    }
}

// What they have changed for the rest of the run. The figures in its save have grown with that.
void EnemySwarmService::RestoreThreats() {
    const ProgressSaveData& run = ProgressSaveComponent::Run();
    for (auto& level : threatLevels) {
        // Availability counts waves from 1, RoundIndex from 0, and the flag adds 1 once the
        // round's begin has been sent. At RoundIndex 4 the levels of wave 5 are opened here if it
        // was sent; otherwise only those up to wave 4 are.
        if (level->data.Availability() <= run.RoundIndex + run.IsRoundBeginSent)
            level->TransferSwarmsFromPredeterminedToAvailable();
    }
    // These swarms are never started, so they need no paths; they exist to own their effects. A
    // foe that is listed twice gets two swarms and has its effects applied twice. One that is no
    // longer found is passed over.
    for (const std::string& foe : run.SentSwarms) {
        auto [swarm, level] = FindSentSwarm(foe);
        if (!swarm) continue;
        finishedEnemySwarms.push_back(std::make_unique<EnemySwarm>(*swarm, std::vector<int32_t>(), *level));
        finishedEnemySwarms.back()->ApplyEffectsWhenActivated();
    }
}

std::pair<const EnemySwarmData*, const ThreatLevelData*> EnemySwarmService::FindSentSwarm(
    const std::string& foe) const {
    // The save holds just the character, so the effects are part of the test: the same foe may
    // also come in a swarm without any. The run's own levels are searched before the extra
    // threats, and the first match counts.
    auto isMeant = [&](const EnemySwarmData& one) {
        return one.characterId == foe && !one.effectsWhenActivated.empty();
    };
    for (auto& level : threatLevels) {
        for (const EnemySwarmData* swarm : level->predeterminedSwarms) {
            if (isMeant(*swarm)) return {swarm, &level->data};
        }
    }
    for (const ExtraThreatData& threat : GlobalSettingsData::Instance().ExtraThreats()) {
        for (const ExtraEnemySwarmData& swarm : threat.enemySwarms) {
            if (isMeant(swarm)) return {&swarm, &NoThreat()};
        }
    }
    return {};
}

// The mandatory ones come in any case; of the others as many as wanted, but no foe that an earlier level has.
void EnemySwarmService::SelectPredeterminedSwarm(ThreatLevel& level) const {
    std::vector<const EnemySwarmData*> swarms;
    for (const EnemySwarmData& swarm : level.data.enemySwarms) swarms.push_back(&swarm);
    swarms = RandomService::Shuffle(RandomType::Threats, swarms);
    // The comma makes the test true whatever AddPredeterminedSwarm returns, so each mandatory
    // swarm leaves the list and doesn't count towards the number wanted.
    std::erase_if(swarms, [&](auto* swarm) {
        return swarm->isMandatory && (level.AddPredeterminedSwarm(*swarm), true);
    });

    int32_t wanted = level.data.nbSwarmToSelect, left = static_cast<int32_t>(swarms.size());
    if (wanted > left) return;
    for (const EnemySwarmData* swarm : swarms) {
        // Gives up as soon as the swarms left, this one included, can't fill the number wanted.
        // With 2 wanted of 3, and the first two refused, the third isn't tried: 2 is more than 1.
        // What was added before stays.
        if (wanted <= 0 || wanted > left--) break;
        bool isTaken =
            std::ranges::any_of(threatLevels, [&](auto& one) { return one->IsSwarmPredetermined(*swarm); });
        if (!isTaken && level.AddPredeterminedSwarm(*swarm)) wanted--;
    }
    if (wanted > 0) LogError(*this, "Not enough enemySwarms to be able to select {} items", wanted);
}

void EnemySwarmService::EvaluateThreatLevels(int32_t roundIndex) {
    InitializeThreatLevel();
    int32_t wave = roundIndex + 1;
    for (auto& level : threatLevels) {
        int32_t first = level->data.Availability(), last = level->data.AvailabilityEnd();
        // With an Availability of 5 and an end of 8, the level is open for the round indexes 4 to
        // 7 and emptied from 8 on.
        if (wave > last) {
            level->availableSwarms.clear();
            continue;
        }
        // The shares of the levels are counted anew for each round.
        level->swarmSpawned = 0;
        // The second case catches a level whose first wave has passed without its swarms having
        // been made available.
        if (first == wave || (first < wave && level->availableSwarms.empty()))
            level->TransferSwarmsFromPredeterminedToAvailable();
    }
    MessageRelay::Dispatch(GameplayEvent::OnThreatLevelEvaluated);
}

bool EnemySwarmService::IsWaveAThreat(int32_t wave) const {
    // The first level isn't counted as a new threat. Adding the bool skips it, and adds 0 for an
    // empty list, so the start doesn't run past the end.
    bool isThreat =
        std::any_of(threatLevels.begin() + !threatLevels.empty(), threatLevels.end(),
                    [&](auto& one) { return one->data.Availability() == wave && !one->data.IsFinalWave(); });
    if (isThreat) Log::Info("roundIndex: {0} - Availability: {0}", wave);
    return isThreat;
}

std::vector<const EnemySwarmData*> EnemySwarmService::GetPredeterminedEnemySwarmsData() const {
    std::vector<const EnemySwarmData*> all;
    for (auto& level : threatLevels)
        all.insert(all.end(), level->predeterminedSwarms.begin(), level->predeterminedSwarms.end());
    return all;
}

// Adds a foe and, in turn, those named by its own effects and by the effects of its default
// upgrade. A foe already in the set ends the descent, so two that bring forth each other don't
// loop for ever.
static void AddWithBrood(const std::string& foe, OrderedSet<const CharacterData*>& all) {
    const CharacterData& data = CharacterData::ResourceLoadEnemy(foe);
    if (!all.Add(&data)) return;
    for (const CharacterEffectData& brood : data.characterEffects) AddWithBrood(brood.characterType, all);
    for (auto& effect : data.defaultUpgrade.effects) {
        for (const CharacterEffectData& brood : effect->characterEffects)
            AddWithBrood(brood.characterType, all);
    }
}

OrderedSet<const CharacterData*> EnemySwarmService::AnnouncedFoes() const {
    OrderedSet<const CharacterData*> foes;
    for (auto& level : threatLevels) {
        if (!level->IsAnnounced()) continue;
        for (const EnemySwarmData* swarm : level->predeterminedSwarms) AddWithBrood(swarm->characterId, foes);
    }
    return foes;
}

bool EnemySwarmService::WillCome(const std::function<bool(const CharacterData&)>& isLikeThis) const {
    const int32_t next = RunningGame::Get().roundIndex() + 1;
    OrderedSet<const CharacterData*> foes;
    for (auto& level : threatLevels) {
        // Levels whose last wave is over are left out; a level that ends with the next wave still
        // counts.
        if (!level->Available() || level->data.AvailabilityEnd() < next) continue;
        for (const EnemySwarmData* swarm : level->predeterminedSwarms) AddWithBrood(swarm->characterId, foes);
    }
    for (const ExtraThreatData& threat : GlobalSettingsData::Instance().ExtraThreats()) {
        if (threat.waveId < next || !threat.IsRelatedToTheCurrentGame()) continue;
        for (const ExtraEnemySwarmData& swarm : threat.enemySwarms) AddWithBrood(swarm.characterId, foes);
    }
    // With no foes to judge by, the answer is yes.
    return foes.empty() || std::ranges::any_of(foes, [&](auto* one) { return isLikeThis(*one); });
}

// -- what a wave buys ----------------------------------------------------------------

struct EnemySwarmService::Purchase {
    int32_t invasionScore, left;
    float duration;         // of the wave, in seconds of game time
    const SpawnPoints all;  // entry points
    SpawnPoints free;       // those that wait for their next swarm
    std::vector<const EnemySwarmData*> boughtForNothing;
    std::vector<ComputedSwarm> bought;

    SpawnPoints::iterator PointFor(const EnemySwarmData& swarm);
};

static bool IsSupportedNestZoneType(int32_t pathIndex, const EnemySwarmData& swarm) {
    // A swarm that names no nest zones goes to those whose names start with "Zone"; otherwise one
    // matching beginning is enough.
    const std::string& nest = PathsManager::Instance()->Paths.at(pathIndex)->NestZoneName;
    if (swarm.supportedNestZoneType.empty()) return nest.starts_with("Zone");
    return std::ranges::any_of(swarm.supportedNestZoneType,
                               [&](auto& kind) { return nest.starts_with(kind); });
}

// Each entry point gets one swarm before any gets a second one. The end of `free` where none suits.
EnemySwarmService::SpawnPoints::iterator EnemySwarmService::Purchase::PointFor(const EnemySwarmData& swarm) {
    // The first path speaks for the whole entry point, so none of the lists may be empty.
    auto suits = [&](auto& point) { return IsSupportedNestZoneType(point.front(), swarm); };
    auto point = std::ranges::find_if(free, suits);
    if (point != free.end()) return point;
    // The refill replaces the whole list, so iterators taken from it earlier are void. If only
    // point A suits, a second such swarm finds it gone, refills and gets A again.
    free = all;
    return std::ranges::find_if(free, suits);
}

// Each call draws at random and raises the levels' swarmSpawned, so it isn't a mere preview: a
// second call for the same round starts from other shares and may buy another wave.
std::vector<EnemySwarmService::ComputedSwarm> EnemySwarmService::GetEnemySwarmsInAdvance(
    int32_t invasionScore) {
    PathsManager& paths = *PathsManager::Instance();
    int32_t wave = Services::GameRoundService().roundIndex + 1;
    Purchase purchase{
        .invasionScore = invasionScore,
        .left = invasionScore,
        .duration = GlobalSettingsData::Instance().generalSettings.GetSwarmsDuration(wave),
        .all = paths.GetRandomPathIndexesByExitPoint(paths.GetExitPoints(PathDirection::none, false)),
    };
    AddExtraSwarms(purchase, wave);
    // The first pass keeps to the shares of the levels and may end with score left, for instance
    // when the levels within their share have nothing cheap enough. The second spends what it can
    // of the rest, whatever the shares.
    SpentInvasionScore(purchase, true);
    if (purchase.left > 0) {
        Log::Info("Spend {0} Invasion cost without the wanted distribution", purchase.left);
        SpentInvasionScore(purchase, false);
    }
    LastInvasionScoreAsked = invasionScore;
    LastInvasionScoreLost = purchase.left;
    // The lower bound of 1 avoids a division by zero when no score was asked for.
    Log::Info("{0} invasion score left on {1}. ({2}% lost)", purchase.left, invasionScore,
              100.0f * static_cast<float>(purchase.left) / static_cast<float>(std::max(invasionScore, 1)));
    return std::move(purchase.bought);
}

// Extra swarms belong to no threat, and cost the wave nothing.
void EnemySwarmService::AddExtraSwarms(Purchase& purchase, int32_t wave) {
    for (const ExtraThreatData& threat : GlobalSettingsData::Instance().ExtraThreats()) {
        if (threat.waveId != wave || !threat.IsRelatedToTheCurrentGame()) continue;
        for (const ExtraEnemySwarmData& swarm : threat.enemySwarms) {
            auto point = purchase.PointFor(swarm);
            if (point == purchase.free.end()) continue;
            // A delay of 0 doesn't hold up the swarms that follow; the swarm's own seconds go into
            // its wait. Three extra swarms with waits of 0, 5 and 10 are thus all started at once,
            // and each counts from the same moment.
            purchase.bought.push_back({&swarm, std::move(*point), &NoThreat(), 0, swarm.delayInSeconds});
            purchase.free.erase(point);
        }
    }
}

// No headquarters outlives so many, and a wave has no time to send more.
constexpr size_t MostSwarms = 3000;
constexpr int32_t MostPooled = 400;  // of one kind; more are made as they come

// Buying ends when nothing can be paid, or when as many picks as there are swarms in all have bought nothing.
void EnemySwarmService::SpentInvasionScore(Purchase& purchase, bool withDistribution) const {
    size_t swarms = 0, inVain = 0;
    for (auto& level : threatLevels) swarms += level->availableSwarms.size();

    // Each pass begins with all entry points, also those that the extra swarms have just taken;
    // the first PointFor refills the list.
    purchase.free.clear();
    while (purchase.left > 0 && inVain <= swarms && purchase.bought.size() < MostSwarms) {
        auto [swarm, level] = GetTheNextSwarmData(withDistribution, purchase.left);
        if (!swarm) return;
        // Counted before the outcome is known and set back by a purchase, so only fruitless picks
        // in a row add up. This ends the loop when the picks keep falling on swarms without a
        // path, or on free ones already bought.
        inVain++;

        auto point = purchase.PointFor(*swarm);
        if (point == purchase.free.end()) {
            LogWarning(*this, "No nest path found for this EnemySwarm {}", swarm->characterId);
            continue;
        }
        if (swarm->invasionCost == 0) {
            // A swarm that costs nothing would never use up the score, so each is bought once per
            // pass at most; the second pass isn't offered any.
            if (std::ranges::count(purchase.boughtForNothing, swarm)) continue;
            purchase.boughtForNothing.push_back(swarm);
        }
        // The swarm's part of the score becomes its part of the wave's time: 20 of 200 in a wave
        // of 60 seconds holds the next one back for 6. A free swarm counts as 1, here 0.3 seconds.
        // The score can't be 0 here, or the loop would not have been entered.
        auto weight = static_cast<float>(std::max(swarm->invasionCost, 1));
        purchase.left -= swarm->invasionCost;
        purchase.bought.push_back({swarm, std::move(*point), &level->data,
                                   weight / static_cast<float>(purchase.invasionScore) * purchase.duration});
        // The point's list has been moved out already; now its empty shell goes too, or the next
        // swarm would be matched against it.
        purchase.free.erase(point);
        inVain = 0;
    }
}

std::pair<const EnemySwarmData*, ThreatLevel*> EnemySwarmService::GetTheNextSwarmData(bool withDistribution,
                                                                                      int32_t score) const {
    std::vector<ThreatLevel*> levels = withDistribution ? LevelsWithinTheirShare() : LevelsByCost();
    auto count = static_cast<int32_t>(levels.size());
    if (count == 0) return {};

    int32_t at = -1;
    // Extended play favours levels that have sent nothing this round, the last in the list first.
    // A match at the very end of three gives 3 - 1 = 2; no match gives -1, and chance decides as
    // usual.
    if (Services::GameRoundService().IsExtendedPlay()) {
        auto fresh = std::find_if(levels.rbegin(), levels.rend(), [](auto* level) {
            return level->swarmSpawned == 0 && !level->availableSwarms.empty();
        });
        at = static_cast<int32_t>(levels.rend() - fresh) - 1;
    }
    if (at < 0) at = RandomService::Range(RandomType::Swarm, 0, count - 1);

    // A level without a fitting swarm passes the turn to the one before it, and the first to the
    // last: from 1 of three the order is 1, 0, 2. Among levels sorted by cost, this tries the
    // cheaper ones next.
    for (int32_t tries = 0; tries < count; tries++, at = (at + count - 1) % count) {
        ThreatLevel& level = *levels[at];
        auto available = static_cast<int32_t>(level.availableSwarms.size());
        int32_t first = RandomService::Range(RandomType::Swarm, 0, available - 1);
        for (int32_t i = 0; i < available; i++) {
            const EnemySwarmData* swarm = level.availableSwarms[(first + i) % available];
            // Nothing dearer than the score left is offered, so a purchase can't overdraw it.
            // Without distribution, free swarms are skipped too, and each purchase brings the end
            // nearer.
            if (swarm->invasionCost > score || (!withDistribution && swarm->invasionCost < 1)) continue;
            // The pick counts for the share even if the caller then finds no entry point for it,
            // which lets other levels have their turn.
            level.swarmSpawned++;
            return {swarm, &level};
        }
    }
    return {};
}

// Those whose share of the wave's picks is not above their share of the weights. What opens with the very
// last wave of a run gives way to that wave's own threat.
std::vector<ThreatLevel*> EnemySwarmService::LevelsWithinTheirShare() const {
    const GameRoundService& run = Services::GameRoundService();
    const RunData& data = *GlobalSettingsData::Instance().runData;
    bool isLastWave =
        !run.isEndlessMode && data.difficultyValue >= 1 && run.roundIndex + 1 == data.regularWaveCount;

    std::vector<ThreatLevel*> levels;
    float picks = 0, weights = 0;
    for (auto& level : threatLevels) {
        bool givesWay =
            isLastWave && level->data.Availability() == data.regularWaveCount && !level->data.IsFinalWave();
        if (givesWay || level->availableSwarms.empty()) continue;
        levels.push_back(level.get());
        picks += static_cast<float>(level->swarmSpawned);
        weights += level->data.SwarmDistributionWeight();
    }
    // With weights 3 and 1 and picks 2 and 1, the first level stays, as 0.67 is not above 0.75,
    // and the second drops out with 0.33 against 0.25. Before the first pick all shares are 0 and
    // nobody drops out. If the weights sum to 0, no level is left, and the pass ends.
    std::erase_if(levels, [&](const ThreatLevel* level) {
        float share = picks == 0 ? 0 : static_cast<float>(level->swarmSpawned) / picks;
        return weights == 0 || share > level->data.SwarmDistributionWeight() / weights;
    });
    return levels;
}

// From the lowest highest cost upwards; equals keep the order of the run. Levels with nothing
// available are included, and the caller passes over them.
std::vector<ThreatLevel*> EnemySwarmService::LevelsByCost() const {
    std::vector<ThreatLevel*> levels;
    for (auto& level : threatLevels) levels.push_back(level.get());
    std::ranges::stable_sort(levels, {}, &ThreatLevel::HighestInvasionCost);
    return levels;
}

void EnemySwarmService::FillEnemyPools(const std::vector<ComputedSwarm>& swarms) {
    OrderedMap<std::string, int32_t> counts;
    for (const ComputedSwarm& swarm : swarms) counts[swarm.data->characterId] += swarm.data->population;
    // Characters of the last wave that don't come in this one give up their pool.
    for (auto& [character, count] : lastPooledEnemies) {
        if (!counts.Contains(character)) PoolManager::SetPoolCountTo<CharacterEntity>(0, PoolOf(character));
    }
    // Two swarms of 30 of the same character make a pool of 61, while 450 foes are held to the cap
    // of 400.
    for (auto& [character, count] : counts)
        PoolManager::SetPoolCountTo<CharacterEntity>(std::min(count + 1, MostPooled), PoolOf(character));
    lastPooledEnemies = std::move(counts);
}

// -- sending ---------------------------------------------------------------------------

static void RememberFoe(const std::string& character) {
    if (ProgressSaveComponent::See(&ProgressSaveData::SeenFoes, character))
        MessageRelay::Dispatch(GameplayUnlockEvent::OnSeeFoe);
}

Routine EnemySwarmService::SendEnemySwarms(int32_t invasionScore) {
    EntityManager& entities = *EntityManager::Instance();
    const GameRoundService& run = Services::GameRoundService();
    isPaused = isSwarmReady = false;
    std::vector<ComputedSwarm> swarms = GetEnemySwarmsInAdvance(invasionScore);
    FillEnemyPools(swarms);
    isSwarmReady = true;

    // This is the planned time of the next swarm, not the clock: adding the delays to it keeps
    // late frames from piling up.
    double now = entities.GameTime();
    for (const ComputedSwarm& next : swarms) {
        if (run.IsHQDead()) break;
        RememberFoe(next.data->characterId);
        activeEnemySwarms.push_back(std::make_unique<EnemySwarm>(*next.data, next.pathIndexes, *next.level));
        activeEnemySwarms.back()->Start(now + next.wait);
        now += next.delay;
        while ((isPaused || entities.GameTime() < now) && !run.IsHQDead()) {
            co_await FrameEnd();
            // While paused, the plan follows the clock. A swarm due at 40, with a pause from 35 to
            // 50, comes right after Resume, and those behind it keep their distance instead of
            // catching up in a burst. Swarms already started aren't held by the pause.
            if (isPaused) now = std::max(now, entities.GameTime());
        }
    }
    if (run.IsHQDead()) CancelActiveEnemySwarms();
    while (IsEnemySwarmInProgress() && !run.IsHQDead()) co_await FrameEnd();
}

// Also tidies up, so it is more than a question: swarms that have ended leave the active ones, and
// those with effects are kept as finished. Their places are set to null and erased after the loop,
// so the list doesn't change while it is walked.
bool EnemySwarmService::IsEnemySwarmInProgress() {
    for (auto& swarm : activeEnemySwarms) {
        if (swarm->IsRunning()) continue;
        if (!swarm->data.effectsWhenActivated.empty()) finishedEnemySwarms.push_back(std::move(swarm));
        swarm = nullptr;
    }
    std::erase(activeEnemySwarms, nullptr);
    return !activeEnemySwarms.empty();
}

void EnemySwarmService::CancelActiveEnemySwarms() {
    // The check sweeps out the ended swarms first, so the last one is there and still running.
    // Those that have ended keep their effects, while a cancelled one loses them.
    while (IsEnemySwarmInProgress()) {
        activeEnemySwarms.back()->Cancel();
        activeEnemySwarms.pop_back();
    }
}

}  // namespace keepfront
