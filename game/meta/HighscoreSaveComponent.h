#pragma once

#include "engine/core/Ordered.h"
#include "framework/save/SaveComponentTemplate.h"

#include <vector>

namespace keepfront {

// A finished run.
struct HighScore {
    std::string HeroId;
    int32_t WaveId = 0;  // the round it reached
    float Score = 0;     // a whole number
    bool Dead = false, Endless = false;
    int32_t FrontierModCount = -1;  // points of its challenges; -1 where there are none
    FIELDS(HeroId, WaveId, Score, Dead, Endless, FrontierModCount)

    bool operator==(const HighScore&) const = default;
};

struct HighscoreData : BaseSaveData {
    OrderedMap<int32_t, std::vector<HighScore>> HighScores;  // by difficulty, the best first
    FIELDS_OF(BaseSaveData, HighScores)
};

class HighscoreSaveComponent : public SaveComponentTemplate<HighscoreData> {
public:
    static constexpr size_t MAXIMUM_HIGHSCORE_COUNT = 30;

    std::string SaveFileName() const override { return "HighScoreData.gd"; }
    uint32_t TargetVersion() const override { return 1; }

    // Among equals the earlier run stays ahead.
    void RegisterHighscore(int32_t difficulty, HighScore score);
    void RemoveHighscore(int32_t difficulty, const HighScore& score);
    std::vector<HighScore> GetHighscoreForDifficulty(int32_t difficulty);
    bool HasAtleastOneHighscore() { return !SaveData().HighScores.empty(); }
};

}  // namespace keepfront
