/*
 * Holds the saved counters of play: AnalyticsManager raises the sessions, days, playtime, waves
 * and games, while AttributionHandlerService keeps the expeditions finished and the marks for each
 * difficulty.
 */
#pragma once

#include "framework/save/SaveComponentTemplate.h"
#include "framework/time/TimeManager.h"

#include <vector>

namespace keepfront {

struct LevelPlayedData {
    int32_t level = 0;  // of difficulty, from 1
    bool firstTimePlayed = false, firstTimeWon = false;
    FIELDS(level, firstTimePlayed, firstTimeWon)
};

// How much the player has played.
struct AnalyticsSaveData : BaseSaveData {
    int32_t sessionCount = 0, dayCount = 0;
    int32_t totalPlaytime = 0;  // in seconds
    int32_t waveCount = 0;
    int32_t gameCount = 0;  // since the last tutorial
    DateTime lastSessionStarted = TimeManager::CurrentTime();
    int32_t explorationsPlayedAndFinished = 0;
    // The order matters, since AttributionHandlerService looks an entry up by difficulty - 1 and
    // not by its level field: difficulty 3 finds the one at index 2.
    std::vector<LevelPlayedData> levelsPlayedData{{1}, {2}, {3}, {4}};
    FIELDS_OF(BaseSaveData, sessionCount, dayCount, totalPlaytime, waveCount, gameCount, lastSessionStarted,
              explorationsPlayedAndFinished, levelsPlayedData)
};

class AnalyticsSaveComponent : public SaveComponentTemplate<AnalyticsSaveData> {
public:
    std::string SaveFileName() const override { return "AnalyticsParameters.gd"; }
    uint32_t TargetVersion() const override { return 1; }
};

}  // namespace keepfront
