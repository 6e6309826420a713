#pragma once

#include "game/meta/HighscoreSaveComponent.h"

#include <array>
#include <optional>

namespace keepfront {

// The score of the run in progress: a continued run goes on from here.
struct WaveScoreSaveData : BaseSaveData {
    std::array<int32_t, 7> EnemiesKilledPerTier{};
    float TotalScore = 0;
    std::array<int32_t, 7> EnemiesKilledThisWave{};
    float HQDamageThisWave = 0, PreviousTotalScore = 0;  // the total before this wave
    std::optional<HighScore> OwnHighscore;               // the run was won, and goes on
    bool IsRewardDue = false;                            // its player hasn't chosen from the last crates
    FIELDS_OF(BaseSaveData, EnemiesKilledPerTier, TotalScore, EnemiesKilledThisWave, HQDamageThisWave,
              PreviousTotalScore, OwnHighscore, IsRewardDue)

    void Clean() { *this = {}; }
};

class WaveScoreSaveComponent : public SaveComponentTemplate<WaveScoreSaveData> {
public:
    std::string SaveFileName() const override { return "WaveScoreData.gd"; }
    uint32_t TargetVersion() const override { return 1; }
};

}  // namespace keepfront
