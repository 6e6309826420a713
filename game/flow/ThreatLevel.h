#pragma once

#include "game/data/settings/ThreatLevelData.h"

namespace keepfront {

// One threat of the run: the swarms that were drawn for it, and those that it may send now.
class ThreatLevel {
public:
    explicit ThreatLevel(const ThreatLevelData& data) : data(data) {}

    const ThreatLevelData& data;
    std::vector<const EnemySwarmData*> availableSwarms, predeterminedSwarms;
    int32_t swarmSpawned = 0;  // in this wave

    // False when it is there already, or the run is too short for it.
    bool AddPredeterminedSwarm(const EnemySwarmData& swarm);
    bool IsSwarmPredetermined(const EnemySwarmData& swarm) const;  // or another one of the same foes
    void TransferSwarmsFromPredeterminedToAvailable();
    // One for each kind of foe that comes in this run.
    std::vector<const EnemySwarmData*> OneSwarmPerFoe() const;

    // What its dearest swarm costs.
    int32_t HighestInvasionCost() const;
    // From this round on the player is warned of it.
    int32_t WarningRoundIndex() const;
    // Whether anybody warns of it at all, before its own round.
    bool HasWarning() const { return WarningRoundIndex() < data.Availability(); }
    // Whether the player still has to reckon with it.
    bool Available() const;
    // Whether he knows, before the next wave, who comes then or later.
    bool IsAnnounced() const;
};

}  // namespace keepfront
