/*
 * Sends the foes of one swarm, one by one, along the paths it was given. Start launches a routine
 * that draws its random gaps, waits for its moment, applies the swarm's effects and then spawns
 * foe after foe, asking GetNextPathIndex for the way. The routine's handle tells whether the swarm
 * is still running, and stopping it ends the spawning.
 */
#include "game/flow/EnemySwarm.h"

#include "framework/logging/LoggingExtensions.h"
#include "game/board/paths/PathsManager.h"
#include "game/data/fighters/CharacterData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/WaveClock.h"
#include "game/rules/RandomService.h"
#include "game/saved/ProgressSaveComponent.h"

namespace keepfront {

EnemySwarm::EnemySwarm(const EnemySwarmData& data, std::vector<int32_t> pathIndexes,
                       const ThreatLevelData& parentThreatLevel)
    : data(data), parentThreatLevel(parentThreatLevel), pathIndexes(std::move(pathIndexes)) {}

EnemySwarm::~EnemySwarm() { spawning.Stop(); }

void EnemySwarm::Start(double at) { spawning = Routines::Start(SpawningProcess(at)); }

void EnemySwarm::Cancel() {
    // The routine stops first, so that no foe of this swarm appears after the board has been
    // emptied.
    spawning.Stop();
    RemoveAllEffectCreated();
    EntityManager::Instance()->RemoveAndDestroyAllCharactersEntity();
}

void EnemySwarm::ApplyEffectsWhenActivated() {
    for (const auto& effect : data.effectsWhenActivated)
        AddEffectToTheService(std::make_shared<GameEffect>(this, this, effect));
}

// The times are drawn ahead: whoever comes first at one speed needn't at another.
Routine EnemySwarm::SpawningProcess(double at) {
    EntityManager& entities = *EntityManager::Instance();
    std::vector<float> gaps;
    for (int32_t i = 0; i < data.population; i++)
        gaps.push_back(RandomService::Range(RandomType::Swarm, data.spawnRate));
    co_await WaitUntil(at);
    ApplyEffectsWhenActivated();
    // Noted here and not in ApplyEffectsWhenActivated, which also runs while a loaded game goes
    // through this very list.
    if (!data.effectsWhenActivated.empty())
        ProgressSaveComponent::Run().SentSwarms.push_back(data.characterId);
    if (data.delay.Max() > 0) at += RandomService::Range(RandomType::Generic, data.delay);

    const CharacterData& character = *data.characterId;
    for (int32_t i = 0; i < data.population; i++) {
        co_await WaitUntil(at);
        auto path = PathsManager::Instance()->Paths.at(GetNextPathIndex(character));
        // The cost is split among the foes: 30 for a population of 12 gives 2.5 supply per kill.
        entities.SpawnCharacter({
            .characterId = data.characterId,
            .path = path,
            .dotIndex = static_cast<float>(path->Tiles.size()),
            .index = i,
            .supplyPerKill = static_cast<float>(data.invasionCost) / static_cast<float>(data.population),
        });
        at += gaps[i];
    }
    // The gap after the last foe is waited out too, and the swarm counts as running until then.
    co_await WaitUntil(at);
}

int32_t EnemySwarm::GetNextPathIndex(const CharacterData& character) {
    if (!character.isCustomSpawnPath) {
        // Moves on before it reads: with three paths the foes take entries 1, 2, 0, 1. The list
        // must not be empty.
        pathIndex = (pathIndex + 1) % pathIndexes.size();
        return pathIndexes[pathIndex];
    }
    PathsManager& paths = *PathsManager::Instance();
    bool isLong = character.characterSpawnPositionType == CharacterSpawnPositionType::RangeOnLongPath;
    if (!isLong && character.characterSpawnPositionType != CharacterSpawnPositionType::RangeOnLongestPath) {
        LogError(*this, "CharacterSpawnPositionType not implemented.");
        return pathIndexes[pathIndex];
    }
    // Drawn for the first foe that needs it and kept, so the later ones go round the same list.
    if (customPathIndexes.empty()) {
        auto longest = isLong ? PathsManager::Indexes() : paths.GetLongestPathIndexes();
        customPathIndexes =
            isLong ? paths.GetRandomLongPathIndexes() : PathsManager::RandomizePathIndexes(longest);
        // Where all ways are equally long, none counts as long.
        if (customPathIndexes.empty()) customPathIndexes = pathIndexes;
    }
    return customPathIndexes.at(++customIndex % customPathIndexes.size());
}

}  // namespace keepfront
