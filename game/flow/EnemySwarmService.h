#pragma once

#include "engine/core/Ordered.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/services/IService.h"
#include "game/flow/EnemySwarm.h"

#include <memory>

namespace keepfront {

// Decides what attacks: the threats of the run, and the swarms that each wave buys with its invasion score.
class EnemySwarmService final : public IService, public IMessageObserver {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

    const std::vector<std::unique_ptr<ThreatLevel>>& ThreatLevels() const { return threatLevels; }
    // Opens and closes the threats of a round.
    void EvaluateThreatLevels(int32_t roundIndex);
    // Whether a new threat begins with this wave.
    bool IsWaveAThreat(int32_t wave) const;
    std::vector<const EnemySwarmData*> GetPredeterminedEnemySwarmsData() const;
    // All that the threat report has told of those who are still to come, once the round is over.
    OrderedSet<const CharacterData*> AnnouncedFoes() const;
    // Whether a foe like this may come from the next wave on, or be let off by another one.
    bool WillCome(const std::function<bool(const CharacterData&)>& isLikeThis) const;

    // What a wave consists of, in the order of its coming.
    struct ComputedSwarm {
        const EnemySwarmData* data;
        std::vector<int32_t> pathIndexes;
        const ThreatLevelData* level;
        float delay;     // seconds of game time until the next one,
        float wait = 0;  // and before its own first foe
    };
    std::vector<ComputedSwarm> GetEnemySwarmsInAdvance(int32_t invasionScore);

    // Ends when all foes of the wave have come.
    Routine SendEnemySwarms(int32_t invasionScore);
    bool IsEnemySwarmInProgress();
    void CancelActiveEnemySwarms();
    void Pause() { isPaused = true; }
    void Resume() { isPaused = false; }

    void CleanUp();

    int32_t LastInvasionScoreAsked = 0, LastInvasionScoreLost = 0;

private:
    std::vector<std::unique_ptr<ThreatLevel>> threatLevels;
    std::vector<std::unique_ptr<EnemySwarm>> activeEnemySwarms;
    std::vector<std::unique_ptr<EnemySwarm>> finishedEnemySwarms;  // their effects hold on
    OrderedMap<std::string, int32_t> lastPooledEnemies;            // by character
    bool isPaused = false, isSwarmReady = false;

    void InitializeThreatLevel();
    void RestoreThreats();
    std::pair<const EnemySwarmData*, const ThreatLevelData*> FindSentSwarm(const std::string& foe) const;
    void SelectPredeterminedSwarm(ThreatLevel& level) const;

    // Ways by their numbers, one list for each entry point.
    using SpawnPoints = std::vector<std::vector<int32_t>>;
    struct Purchase;
    static void AddExtraSwarms(Purchase& purchase, int32_t wave);
    void SpentInvasionScore(Purchase& purchase, bool withDistribution) const;
    std::pair<const EnemySwarmData*, ThreatLevel*> GetTheNextSwarmData(bool withDistribution,
                                                                       int32_t score) const;
    std::vector<ThreatLevel*> LevelsWithinTheirShare() const;
    std::vector<ThreatLevel*> LevelsByCost() const;
    void FillEnemyPools(const std::vector<ComputedSwarm>& swarms);
};

}  // namespace keepfront
