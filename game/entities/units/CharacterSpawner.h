#pragma once

#include "engine/core/Random.h"
#include "game/entities/EntityRegistry.h"
#include "game/entities/GameSpeed.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace keepfront {

class TilePath;

// Sends characters onto the board, each when its time has come.
class CharacterSpawner : public EntityRegistry, public GameSpeed {
public:
    struct SpawnOrder {
        std::string characterId;
        std::shared_ptr<TilePath> path;
        float dotIndex = 0;            // its place on the path
        Ref<GameEntity> parentEntity;  // who sends it
        float delay = 0;               // seconds of game time
        int32_t index = 0;             // its number in its group
        bool isEnemy = true;
        float supplyPerKill = 0;
    };
    void SpawnCharacter(SpawnOrder order);
    void StopAllSpawnRoutines();
    Random lanes;  // beside the middle of the path; the same when a wave is fought again

    // Characters of some kinds keep a distance in time.
    void SpawnOccured(const std::string& characterId, float minimumDelay);
    float GetMinimumTimeLeftToSpawn(const std::string& characterId) const;

protected:
    ~CharacterSpawner() = default;
    bool IsAnyFoeComing() const { return comingFoes > 0; }

private:
    std::vector<RoutineHandle> spawnRoutines;
    int32_t comingFoes = 0;

    struct SpawnTimes {
        double timestamp = 0;  // of game time
        float minimumDelay = 0;
    };
    std::unordered_map<std::string, SpawnTimes> spawnTimesByCharacterType;

    Routine Spawn(SpawnOrder order);
    static std::shared_ptr<Ref<CharacterEntity>> Instantiate(const SpawnOrder& order);
};

}  // namespace keepfront
