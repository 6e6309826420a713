#pragma once

#include "game/board/places/GlobalizedTilePos.h"
#include "game/meta/HighscoreSaveComponent.h"

#include <array>
#include <optional>

namespace keepfront {

// Foes of one kind that came up one path and reached the headquarters.
struct Breakthrough {
    std::string foe;
    GlobalizedTilePos entry;  // where their path comes in
    int32_t count = 0;
    float damage = 0;
    FIELDS(foe, entry, count, damage)
};

// The score of the run in progress: a continued run goes on from here.
struct WaveScoreSaveData : BaseSaveData {
    std::array<int32_t, 7> EnemiesKilledPerTier{};
    float TotalScore = 0;
    std::array<int32_t, 7> EnemiesKilledThisWave{};
    float HQDamageThisWave = 0, PreviousTotalScore = 0;  // the total before this wave
    std::vector<Breakthrough> Breakthroughs;             // of the last wave
    std::vector<Breakthrough> EarlierBreakthroughs;      // of those before it
    std::optional<HighScore> OwnHighscore;               // the run was won, and goes on
    bool IsRewardDue = false;                            // its player hasn't chosen from the last crates
    bool HasForfeited = false;
    FIELDS_OF(BaseSaveData, EnemiesKilledPerTier, TotalScore, EnemiesKilledThisWave, HQDamageThisWave,
              PreviousTotalScore, Breakthroughs, EarlierBreakthroughs, OwnHighscore, IsRewardDue,
              HasForfeited)

    void Clean() { Version = std::exchange(*this, {}).Version; }
};

class WaveScoreSaveComponent : public SaveComponentTemplate<WaveScoreSaveData> {
public:
    std::string SaveFileName() const override { return "WaveScoreData.gd"; }
    uint32_t TargetVersion() const override { return 1; }
};

}  // namespace keepfront
