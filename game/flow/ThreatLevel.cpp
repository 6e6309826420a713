/*
 * Keeps the swarms of one threat in two lists: those drawn for the run, and those that may be sent
 * now. Swarms enter the first through AddPredeterminedSwarm and are copied to the second by a
 * transfer, which also brings their skills. The lists hold pointers, so the swarm data must
 * outlive them. The other methods compare the threat's rounds with the run's.
 */
#include "game/flow/ThreatLevel.h"

#include "engine/core/Log.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/flow/GameRoundService.h"

namespace keepfront {

static int32_t RegularWaveCount() { return GlobalSettingsData::Instance().runData->regularWaveCount; }

bool ThreatLevel::AddPredeterminedSwarm(const EnemySwarmData& swarm) {
    if (std::ranges::count(predeterminedSwarms, &swarm)) return false;
    if (RegularWaveCount() < swarm.minimumRegularWaveCount) return false;
    predeterminedSwarms.push_back(&swarm);
    Log::Info("PREDETERMINED SWARM : {} ", swarm.characterId);
    return true;
}

bool ThreatLevel::IsSwarmPredetermined(const EnemySwarmData& swarm) const {
    return std::ranges::any_of(predeterminedSwarms,
                               [&](auto* one) { return one->characterId == swarm.characterId; });
}

void ThreatLevel::TransferSwarmsFromPredeterminedToAvailable() {
    for (const EnemySwarmData* swarm : predeterminedSwarms) {
        // The drawn list is not emptied, so a second transfer must skip what is already there, or
        // its skills would be added twice.
        if (std::ranges::count(availableSwarms, swarm)) continue;
        availableSwarms.push_back(swarm);
        for (const auto& skill : swarm->becomeAvailableSkills)
            Services::GameRoundService().AddPublicSkill(*skill);
    }
}

std::vector<const EnemySwarmData*> ThreatLevel::OneSwarmPerFoe() const {
    std::vector<const EnemySwarmData*> kinds;
    for (const EnemySwarmData* swarm : predeterminedSwarms) {
        if (!std::ranges::count(kinds, swarm->characterId, &EnemySwarmData::characterId))
            kinds.push_back(swarm);
    }
    return kinds;
}

// Looks at all swarms in the data, drawn or not, and gives 0 if there are none.
int32_t ThreatLevel::HighestInvasionCost() const {
    int32_t highest = 0;
    for (const EnemySwarmData& swarm : data.enemySwarms) highest = std::max(highest, swarm.invasionCost);
    return highest;
}

// A threat due in round 10 with 3 rounds of warning gives 7.
int32_t ThreatLevel::WarningRoundIndex() const {
    return data.Availability() - ZoneManager::Instance()->roundsBeforeThreatWarning;
}

bool ThreatLevel::Available() const {
    const GameRoundService& run = Services::GameRoundService();
    // A regular run must be long enough to reach the threat; an endless one must not have passed
    // its end.
    if (!run.isEndlessMode) return RegularWaveCount() >= data.Availability();
    return data.AvailabilityEnd() >= run.roundIndex + 1 && !data.IsFinalWave();
}

// With a warning from 7 and arrival in 10, this holds for roundIndex 6 to 9.
bool ThreatLevel::IsAnnounced() const {
    const int32_t next = Services::GameRoundService().roundIndex + 1;
    return Available() && next >= WarningRoundIndex() && next <= data.Availability();
}

}  // namespace keepfront
