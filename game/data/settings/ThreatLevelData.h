#pragma once

#include "engine/core/Texts.h"
#include "game/data/settings/EnemySwarmData.h"

namespace keepfront {

// Foes who come into a run together, from one wave on.
struct ThreatLevelData {
    // The round from which the weights move towards those of the endless mode.
    static constexpr int32_t ENDLESS_MODE_TRANSITION_BEGIN = 35;

    LocalizedString name;
    int32_t availability = 0;  // the first wave, from 1; -1 is the last regular wave, -2 the one before
    int32_t availabilityWaveCount = 0;  // 0: from then on
    int32_t nbSwarmToSelect = 0;        // how many swarms a run draws, besides the mandatory ones
    float swarmDistributionWeight = 0;  // its share of each wave's invasion score
    float endlessGoalDistributionWeight = 0;
    std::vector<EnemySwarmData> enemySwarms;
    std::string unknownFoeIcon = "threat";  // in place of a foe that nobody has seen yet
    FIELDS(name, availability, availabilityWaveCount, nbSwarmToSelect, swarmDistributionWeight,
           endlessGoalDistributionWeight, enemySwarms, unknownFoeIcon)

    int32_t Availability() const;
    int32_t AvailabilityEnd() const;  // the last wave
    bool IsFinalWave() const { return availability < 0; }
    float SwarmDistributionWeight() const;  // in this round
};

// Foes who come on one wave, whatever the threats, perhaps only in one of the player's games.
struct ExtraThreatData {
    bool atSpecificGame = false;
    int32_t gameId = 0;  // from 1
    int32_t waveId = 0;  // from 1
    int32_t invasionScore = 0;
    std::vector<ExtraEnemySwarmData> enemySwarms;
    FIELDS(atSpecificGame, gameId, waveId, invasionScore, enemySwarms)

    bool IsRelatedToTheCurrentGame() const;
};

}  // namespace keepfront
