#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ordered.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/util/MonoSingleton.h"
#include "game/board/GlobalizedTilePos.h"
#include "game/flow/GameplayMessages.h"
#include "game/rules/CurrencyType.h"

namespace keepfront {

class AssaultTeamEntity;
class BuildingData;
class BuildingEntity;
class BulletEntity;
class CharacterEntity;
class GameEntity;
class HQEntity;
class LaethissaEntity;
class LandMineEntity;
class PlayerEntity;
class TilePath;

// All entities of the run. It sends characters onto the board, moves everything frame by frame while a wave
// is on, and takes away what has died. Nothing is destroyed in the middle of a frame's pass.
class EntityManager : public MonoSingleton<EntityManager>, public IMessageObserver {
public:
    Event<> OnBuildingEntityUpdate;  // a building came or went

    // -- who is there --------------------------------------------------------------

    void AddEntity(GameEntity& entity);
    void RemoveEntity(GameEntity& entity);
    // The entity leaves at the end of the pass; and is destroyed a little later. Entities have operations of
    // the same names, which know whether it has happened already.
    void MarkForRemoval(GameEntity& entity);
    void MarkForDeletion(GameEntity& entity);
    // Back to its pool, if it has one.
    void DestroyGameEntity(GameEntity& entity);

    const OrderedSet<BuildingEntity*>& Buildings() const { return buildings; }
    const OrderedSet<CharacterEntity*>& EnemyCharacters() const { return enemyCharacters; }
    const OrderedMap<int32_t, CharacterEntity*>& Characters() const { return characters; }  // by selfId

    // The foes as they were after the last pass, those first that are next to the headquarters on their path.
    // Everything that a weapon must know of those out of its reach lies side by side.
    struct FoeOnPath {
        GlobalizedTilePos tile;
        int32_t dotIndex = 0;
        CharacterEntity* character = nullptr;
    };
    const std::vector<FoeOnPath>& EnemyCharactersSortByDotIndex() const {
        return enemyCharactersSortByDotIndex;
    }

    // Of one side, and of one kind where it is named.
    std::vector<CharacterEntity*> GetAllCharactersEntity(bool isEnemy,
                                                         const std::string& characterType = "") const;
    HQEntity* GetHQEntity() const;
    GameEntity* GetEntityBySelfId(int32_t selfId) const;  // a living one
    std::vector<BuildingEntity*> GetListOfAllBuildings() const;
    std::vector<BuildingEntity*> GetListOfSpecificBuildingData(const BuildingData& data) const;
    int32_t GetBuildingsCounterByTowerType(const std::string& towerType) const;
    int32_t GetCountOfActivatedNeutralBuildings() const;
    int64_t GetBuildingProduction(GameplayEvent gameplayEvent, CurrencyType type) const;  // with the player's

    void RemoveAndDestroyAllCharactersEntity();
    void RemoveAndDestroyLaetitia(LaethissaEntity& tower);
    void BlockCurrentBuildingsCancelOption();

    // Ids in the save of the run.
    int64_t GetNewSavedEntityId();
    void AddSavedEntityId(int64_t id) { entitySavedIds.Add(id); }
    void RemoveSavedEntityId(int64_t id);

    // Where entities stand, where those are kept from which others are copied, and where the dead wait.
    void SetWorldAnchor(Transform& transform) { anchor = &transform.object; }
    void SetCachingAnchor(Transform& transform) { cachingAnchor = &transform.object; }
    void SetDeletedEntityWorldAnchor(Transform& transform) { deletedWorldAnchor = &transform.object; }
    Transform* Anchor() const { return anchor ? &anchor->transform : nullptr; }
    Transform* CachingAnchor() const { return cachingAnchor ? &cachingAnchor->transform : nullptr; }

    // -- spawning --------------------------------------------------------------------

    // `dotIndex` is the place on the path, `delay` game time, `index` its number in its group.
    void SpawnCharacter(const std::string& characterId, std::shared_ptr<TilePath> path, float dotIndex,
                        GameEntity* parentEntity, float delay, int32_t index, bool isEnemy,
                        float supplyPerKill);
    void StopAllSpawnRoutines();
    // Characters of some kinds keep a distance in time.
    void SpawnOccured(const std::string& characterId, float minimumDelay);
    float GetMinimumTimeLeftToSpawn(const std::string& characterId) const;

    // Makes as many bullets ahead as the coming wave needs.
    void UpdateBulletPools();

    // -- the wave ----------------------------------------------------------------------

    static constexpr float LOWER_FPS_SPENT_TIME = 0.3f;  // no frame moves entities farther than this

    void StartTheEntityUpdater();
    void StopTheEntityUpdater();
    bool IsRunning() const { return entityStarted; }
    // Ends 1.5 s after the last living foe was seen, or 1 s after the headquarters fell.
    Routine WaitEndOfWave();

    // Calls back when the time of dying is over, unless the entity leaves before.
    void AddToDeadRoutine(GameEntity& entity, float dieTimeout, std::function<void()> onTimeoutComplete);
    void RemoveFromDeadRoutine(GameEntity& entity);

    void KillLaetissaEntities();
    void PurgeRoundEntities();  // after each wave: only what is built stays
    void PurgeLaetissaEntities();
    void Clear();  // the end of a run

    // -- the speed of the game -----------------------------------------------------------

    Event<int32_t> OnSpeedMultiplierChange;  // index
    int32_t SpeedMultiplierIndex() const { return speedMultiplierIndex; }
    float CurrentSpeedMultiplier() const;
    void SetSpeedMultiplier(int32_t index);
    void ApplySpeedMultiplier();  // the next of three
    void ResetSpeedMultiplier() { SetSpeedMultiplier(0); }
    bool IsLastSpeedMultiplierIndex() const;  // true while there is a faster one

    float GameTimeToRealTime(float seconds) const { return seconds / CurrentSpeedMultiplier(); }
    float RealTimeToGameTime(float seconds) const { return seconds * CurrentSpeedMultiplier(); }

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnInitialize() override;
    void OnDestroy() override;

private:
    friend class GameEntity;

    OrderedSet<GameEntity*> entities, entitiesToRemove, entitiesToDelete, entitiesToUpdate;
    OrderedSet<CharacterEntity*> enemyCharacters;
    OrderedMap<int32_t, CharacterEntity*> characters;
    OrderedSet<BuildingEntity*> buildings;
    OrderedSet<BulletEntity*> bullets;
    OrderedSet<LandMineEntity*> landmines;
    OrderedSet<AssaultTeamEntity*> assaultTeams;
    OrderedSet<LaethissaEntity*> laethissaEntities;
    Ref<HQEntity> hqEntity;
    Ref<PlayerEntity> playerEntity;
    std::vector<FoeOnPath> enemyCharactersSortByDotIndex;

    OrderedSet<int64_t> entitySavedIds;
    int64_t currentSavedEntityId = 1;

    struct SpawnTimes {
        double timestamp = 0;  // of game time
        float minimumDelay = 0;
    };
    std::unordered_map<std::string, SpawnTimes> spawnTimesByCharacterType;
    std::vector<RoutineHandle> spawnRoutines;

    struct DeadRoutineItem {
        float dieTimeout = 0;
        std::function<void()> onTimeoutComplete;
    };
    OrderedMap<int32_t, DeadRoutineItem> deadRoutineItems;  // by selfId

    RoutineHandle updater;
    bool entityStarted = false;
    int32_t speedMultiplierIndex = 0;
    Ref<SceneObject> anchor, cachingAnchor, deletedWorldAnchor;
};

}  // namespace keepfront
