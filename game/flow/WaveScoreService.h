#pragma once

#include "framework/services/IService.h"
#include "game/data/ids/EntityLabel.h"

#include <array>
#include <vector>

namespace keepfront {

class BuildingEntity;
class WaveScoreSaveComponent;

// Counts kills and damage, and makes a score of each wave.
class WaveScoreService final : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;

    void OnStartNewGame();
    void OnWaveRoundStart();
    // By the first label that names a tier.
    void RegisterEnemyKilled(const std::vector<EntityLabel>& labels);
    void DetectForfeit() { hasForfeited = true; }
    void OnWaveRoundEnd();
    void OnGameCompleted() { WrapCalculation(); }

    // Fills in the figures below. The wave's recap asks for it, and the main loop adds them to the run's.
    void RequestScoreCalculation();
    void InitializePresaveScore();
    void SaveTotalScore();

    float CurrentWaveScore = 0, PreviousTotalScore = 0;
    float FoesKilledScore = 0, TotalDamageDone = 0, HQDamageReceivedValue = 0, WaveFactorValue = 0;

private:
    WaveScoreSaveComponent* save = nullptr;
    Subscription killed = 0;
    std::array<int32_t, 7> currentWaveEnemiesKilledPerTier{};
    float hQHpOnStart = 0, hQDamageReceived = 0;
    bool hasForfeited = false;

    void WrapCalculation();
    void RequestSave();
};

}  // namespace keepfront
