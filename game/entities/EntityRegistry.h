#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ordered.h"
#include "engine/scene/SceneObject.h"
#include "game/board/places/GlobalizedTilePos.h"
#include "game/data/ids/CurrencyType.h"
#include "game/data/signals/GameplayMessages.h"

namespace keepfront {

class AssaultTeamEntity;
class BuildingData;
class BuildingEntity;
class BulletEntity;
class CharacterEntity;
class GameEntity;
class HQEntity;
class TilePath;
class LaethissaEntity;
class LandMineEntity;
class TilePath;
class PlayerEntity;
struct RunAhead;

// All entities of the run, filed by kind. What is destroyed leaves by itself.
class EntityRegistry {
public:
    Event<> OnBuildingEntityUpdate;  // a building came or went

    void AddEntity(GameEntity& entity);
    void RemoveEntity(GameEntity& entity);
    // Back to its pool, if it has one.
    static void DestroyGameEntity(GameEntity& entity);

    const OrderedSet<BuildingEntity*>& Buildings() const { return buildings; }
    const OrderedSet<CharacterEntity*>& EnemyCharacters() const { return enemyCharacters; }
    const OrderedMap<int32_t, CharacterEntity*>& Characters() const { return characters; }  // by selfId

    // The foes as the last frame left them, those first that are next to the headquarters on their path. What
    // a weapon must know of those out of its reach lies side by side.
    struct FoeOnPath {
        GlobalizedTilePos tile;
        int32_t dotIndex = 0;
        CharacterEntity* character = nullptr;
    };
    const std::vector<FoeOnPath>& EnemyCharactersSortByDotIndex() const {
        return enemyCharactersSortByDotIndex;
    }

    std::vector<std::shared_ptr<TilePath>> PathsWithFoes() const;

    // Of one side, and of one kind where it is named.
    std::vector<CharacterEntity*> GetAllCharactersEntity(bool isEnemy,
                                                         const std::string& characterType = "") const;
    HQEntity* GetHQEntity() const { return hqEntity; }
    PlayerEntity* GetPlayerEntity() const { return playerEntity; }
    bool IsHQDead() const;                                // also before there is one
    GameEntity* GetEntityBySelfId(int32_t selfId) const;  // a living one
    std::vector<BuildingEntity*> GetListOfAllBuildings() const;
    std::vector<BuildingEntity*> GetListOfSpecificBuildingData(const BuildingData& data) const;
    int32_t GetBuildingsCounterByTowerType(const std::string& towerType) const;
    int32_t GetCountOfActivatedNeutralBuildings() const;
    // With the player's; and in all, what the next round of such a run brings.
    int64_t GetBuildingProduction(GameplayEvent gameplayEvent, CurrencyType type, const RunAhead& run) const;
    int64_t GetTotalProduction(CurrencyType type, const RunAhead& run) const;

    // Ids in the save of the run.
    int64_t GetNewSavedEntityId();
    void AddSavedEntityId(int64_t id) { entitySavedIds.Add(id); }
    void RemoveSavedEntityId(int64_t id);

protected:
    ~EntityRegistry() = default;
    bool entityStarted = false;  // the wave's frame loop runs
    bool isRunOver = false;      // and everything goes with it

    OrderedMap<int32_t, GameEntity*> entities;  // by selfId
    OrderedSet<GameEntity*> entitiesToUpdate;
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

    std::vector<GameEntity*> All() const;
    virtual void TakeOut(GameEntity& entity);

private:
    OrderedSet<int64_t> entitySavedIds;
    int64_t currentSavedEntityId = 1;
};

}  // namespace keepfront
