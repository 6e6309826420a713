#pragma once

#include "engine/core/Event.h"
#include "framework/services/IService.h"
#include "game/data/ids/EntityLabel.h"

#include <optional>
#include <vector>

namespace keepfront {

class BuildingEntity;
class WaveScoreSaveComponent;
struct HighScore;

// Counts kills and damage, and makes a score of each wave. What it knows is saved with the run.
class WaveScoreService final : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;

    void OnStartNewGame();
    void OnRunContinued();  // what another run has left in memory doesn't count
    void OnWaveRoundStart();
    // By the first label that names a tier.
    void RegisterEnemyKilled(const std::vector<EntityLabel>& labels);
    void DetectForfeit();
    void OnWaveRoundEnd();  // it is won, and counts, whatever comes now
    void OnGameCompleted();

    // Fills in the figures below, for the wave's recap. Those of a won wave stay, whatever is sold later.
    void RequestScoreCalculation();
    void InitializePresaveScore();
    void SaveTotalScore();

    static int32_t Wave();             // the one that is scored, from 1
    float PreviousTotalScore() const;  // before this wave
    float TotalScore() const;
    float HQDamage() const;                    // in this wave
    std::optional<HighScore>& OwnHighscore();  // what the run has in the book already
    bool& IsRewardDue();                       // for the wave that was scored last

    float CurrentWaveScore = 0;
    float FoesKilledScore = 0, TotalDamageDone = 0, HQDamageReceivedValue = 0, WaveFactorValue = 0;

private:
    WaveScoreSaveComponent* save = nullptr;
    Subscription killed = 0;
    bool isWon = false;

    void WrapCalculation();
};

}  // namespace keepfront
