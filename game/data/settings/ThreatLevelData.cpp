/*
 * Resolves when a threat is open and how much it weighs in the current round, from the chosen run
 * and the running game.
 */
#include "game/data/settings/ThreatLevelData.h"

#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunningGame.h"

namespace keepfront {

// Negative values count back from the run's last regular wave: with 30 waves, -1 gives 30 and -2
// gives 29. With no run chosen they come back negative.
int32_t ThreatLevelData::Availability() const {
    const RunData* run = GlobalSettingsData::Instance().runData;
    return availability >= 0 || !run ? availability : run->regularWaveCount + availability + 1;
}

// The end is inclusive: 3 waves from wave 5 end with 7. 99999 stands for no end.
int32_t ThreatLevelData::AvailabilityEnd() const {
    return availabilityWaveCount == 0 ? 99999 : Availability() + availabilityWaveCount - 1;
}

float ThreatLevelData::SwarmDistributionWeight() const {
    int32_t rounds = GlobalSettingsData::Instance().generalSettings.endlessGoalDistributionWaveCount;
    int32_t passed = RunningGame::Get().roundIndex() - ENDLESS_MODE_TRANSITION_BEGIN;
    if (passed < 0) return swarmDistributionWeight;
    if (passed > rounds) return endlessGoalDistributionWeight;
    // A weight going from 10 to 30 over 20 rounds is 15 after 5. The check avoids dividing 0 by 0
    // when there are no rounds to spread it over.
    float way = rounds == 0 ? 0 : static_cast<float>(passed) / static_cast<float>(rounds);
    return swarmDistributionWeight + (endlessGoalDistributionWeight - swarmDistributionWeight) * way;
}

// The game being played is one past the completed ones, so gameId 1 is the player's first.
bool ExtraThreatData::IsRelatedToTheCurrentGame() const {
    return !atSpecificGame || RunningGame::Get().completedGames() + 1 == gameId;
}

}  // namespace keepfront
