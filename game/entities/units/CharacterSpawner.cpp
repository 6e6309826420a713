/*
 * Brings characters onto the board through one routine for each order. A routine waits for its
 * delay and for the distance in time that its kind must keep, books the spawn, asks the factory
 * for the character and waits until it is there. Then it sets the character on its path and adds
 * it to the registry. All routines share the table of spawn times, the list of handles and the
 * count of foes still to come.
 */
#include "game/entities/units/CharacterSpawner.h"

#include "engine/core/Time.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/units/CharacterEntity.h"

namespace keepfront {

void CharacterSpawner::SpawnCharacter(SpawnOrder order) {
    // Finished routines are cleared out here, so the list does not grow with each order.
    std::erase_if(spawnRoutines, [](auto& routine) { return !routine.IsRunning(); });
    RoutineHandle routine = Routines::Prepare(Spawn(std::move(order)));
    // Stored before it runs, so StopAllSpawnRoutines can reach it from its first step on.
    spawnRoutines.push_back(routine);
    Routines::Run(routine);
}

void CharacterSpawner::StopAllSpawnRoutines() {
    // The list is emptied before the first stop, so nothing that a stop sets off can disturb the
    // loop.
    for (auto& routine : std::exchange(spawnRoutines, {})) routine.Stop();
}

namespace {

// Counts as long as it lives.
struct Counted {
    int32_t& count;
    Counted(int32_t& count) : count(count) { count++; }
    ~Counted() { count--; }
};

}  // namespace

Routine CharacterSpawner::Spawn(SpawnOrder order) {
    // Counts the foe from before its delay until the routine's frame is gone, also when the
    // routine is stopped halfway.
    std::optional<Counted> coming;
    if (order.isEnemy) coming.emplace(comingFoes);

    if (order.delay > 0) co_await WaitForGameTime(order.delay);
    while (float left = GetMinimumTimeLeftToSpawn(order.characterId)) co_await WaitForGameTime(left);
    // Booked before the character is loaded, so others of its kind that wake meanwhile already see
    // it and wait on.
    SpawnOccured(order.characterId,
                 CharacterData::ResourceLoadEnemy(order.characterId).minimumDelayBetweenSameType);

    auto arrived = Instantiate(order);
    while (!*arrived) co_await FrameEnd();
    CharacterEntity& character = **arrived;

    character.supplyValueOnKill = order.supplyPerKill;
    if (!order.isEnemy && order.parentEntity && order.parentEntity.Get() == hqEntity.Get()) {
        for (LiveStatType type : {LiveStatType::DamageDone, LiveStatType::DamageOverkill})
            hqEntity->LiveStatsIncreaseChildrenInstanceCounter(character.GetEntityType(), type);
    }
    // The character has its path and place before the registry learns of it.
    character.Initialize(order.path, order.dotIndex, order.parentEntity, order.index);
    AddEntity(character);
    character.UpdateChildOfanotherBuildingEffect();
    character.SetParent(nullptr);
}

// Who arrives when nobody waits any more goes back to the pool.
std::shared_ptr<Ref<CharacterEntity>> CharacterSpawner::Instantiate(const SpawnOrder& order) {
    auto arrived = std::make_shared<Ref<CharacterEntity>>();
    // Held weakly: a strong hold would keep the slot alive after its routine was stopped, and a
    // late character would lie there unclaimed.
    auto deliver = [slot = std::weak_ptr(arrived)](CharacterEntity& character) {
        if (auto waiting = slot.lock()) {
            *waiting = &character;
        } else {
            character.Recycle();
        }
    };
    if (order.isEnemy) {
        EntityFactory::Instance().InstantiateEnemyCharacter(order.characterId, deliver);
    } else {
        EntityFactory::Instance().InstantiateAllyCharacter(order.characterId, order.parentEntity, deliver);
    }
    return arrived;
}

void CharacterSpawner::SpawnOccured(const std::string& characterId, float minimumDelay) {
    // Kinds without a minimum delay leave no entry and so never wait.
    if (minimumDelay > 0) spawnTimesByCharacterType[characterId] = {Time::Now(), minimumDelay};
}

float CharacterSpawner::GetMinimumTimeLeftToSpawn(const std::string& characterId) const {
    auto last = spawnTimesByCharacterType.find(characterId);
    if (last == spawnTimesByCharacterType.end()) return 0;
    double passed = Time::Now() - last->second.timestamp;
    // With a delay of 2 and 0.5 seconds passed, 1.5 are left. Zero, and nothing below it, ends the
    // wait in Spawn.
    return std::max(last->second.minimumDelay - static_cast<float>(passed), 0.0f);
}

}  // namespace keepfront
