#pragma once

#include "engine/core/Routine.h"
#include "game/flow/ThreatLevel.h"
#include "game/rules/GameEffect.h"

namespace keepfront {

// A swarm on its way: its foes come one after another, on the ways that lead to one entry point.
class EnemySwarm final : public Object, public IGameEffectOwner, public IGameEffectParent {
public:
    EnemySwarm(const EnemySwarmData& data, std::vector<int32_t> pathIndexes,
               const ThreatLevelData& parentThreatLevel);
    ~EnemySwarm() override;

    const EnemySwarmData& data;
    const ThreatLevelData& parentThreatLevel;

    void Start(double at);  // of game time
    // For the rest of the run.
    void ApplyEffectsWhenActivated();
    bool IsRunning() const { return spawning.IsRunning(); }
    // Takes every character off the board.
    void Cancel();

    std::string GetGameEffectOwnerId() const override { return "Swarm" + data.characterId; }
    std::string GetGameEffectParentTitle() const override { return data.characterId; }
    std::string GetGameEffectParentDescription() const override { return parentThreatLevel.name.Text(); }
    std::string GetGameEffectParentIcon() const override { return parentThreatLevel.unknownFoeIcon; }

private:
    std::vector<int32_t> pathIndexes, customPathIndexes;
    size_t pathIndex = 0, customIndex = 0;  // the last ones used
    RoutineHandle spawning;

    Routine SpawningProcess(double at);
    int32_t GetNextPathIndex(const CharacterData& character);
};

}  // namespace keepfront
