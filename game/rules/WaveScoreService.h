#pragma once

#include "framework/services/IService.h"
#include "game/data/EntityLabel.h"

#include <vector>

namespace keepfront {

// Counts kills and damage, and makes a score of each wave.
class WaveScoreService final : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override {}

    void OnStartNewGame();
    void OnWaveRoundStart();
    void RegisterEnemyKilled(const std::vector<EntityLabel>& labels);
    void OnWaveRoundEnd();
};

}  // namespace keepfront
