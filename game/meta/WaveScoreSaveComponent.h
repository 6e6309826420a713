#pragma once

#include "framework/save/SaveComponentTemplate.h"

#include <array>

namespace keepfront {

// The score of the run in progress: a continued run goes on from here.
struct WaveScoreSaveData : BaseSaveData {
    std::array<int32_t, 7> EnemiesKilledPerTier{};
    float TotalScore = 0;
    FIELDS_OF(BaseSaveData, EnemiesKilledPerTier, TotalScore)

    void Clean() {
        EnemiesKilledPerTier = {};
        TotalScore = 0;
    }
};

class WaveScoreSaveComponent : public SaveComponentTemplate<WaveScoreSaveData> {
public:
    std::string SaveFileName() const override { return "WaveScoreData.gd"; }
    uint32_t TargetVersion() const override { return 1; }
};

}  // namespace keepfront
