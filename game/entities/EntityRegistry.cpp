/*
 * Files each entity under its selfId and in the lists of its kind, and answers questions from
 * those lists. AddEntity and TakeOut are counterparts: a list filled in one must be emptied in the
 * other, or pointers to destroyed objects stay behind. RemoveEntity puts around TakeOut what the
 * rest of the game must learn when a building goes. DestroyGameEntity touches no list, so an
 * entity has to be taken out separately. The ids for the save are kept apart from selfId.
 */
#include "game/entities/EntityRegistry.h"

#include "engine/scene/World.h"
#include "framework/messaging/MessageRelay.h"
#include "game/board/ZoneManager.h"
#include "game/entities/PlayerEntity.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/buildings/NeutralTowerEntity.h"
#include "game/entities/buildings/TowerEntity.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/LandMineEntity.h"
#include "game/entities/weapons/Weapon.h"

namespace keepfront {

void EntityRegistry::AddEntity(GameEntity& entity) {
    if (auto* character = dynamic_cast<CharacterEntity*>(&entity)) {
        if (character->IsEnemy()) enemyCharacters.Add(character);
        characters.Add(character->selfId, character);
    } else if (auto* team = dynamic_cast<AssaultTeamEntity*>(&entity)) {
        // Tested before the building, because TakeOut treats a team as a kind of building. In this
        // order it is filed with the teams alone and stays out of building counts and production.
        assaultTeams.Add(team);
    } else if (auto* building = dynamic_cast<BuildingEntity*>(&entity)) {
        if (auto* laethissa = dynamic_cast<LaethissaEntity*>(building)) laethissaEntities.Add(laethissa);
        if (auto* hq = dynamic_cast<HQEntity*>(building)) hqEntity = hq;
        buildings.Add(building);
        // Listeners find the building in Buildings() but not yet by its selfId, which is filed
        // further down.
        OnBuildingEntityUpdate();
    } else if (auto* bullet = dynamic_cast<BulletEntity*>(&entity)) {
        bullets.Add(bullet);
    } else if (auto* mine = dynamic_cast<LandMineEntity*>(&entity)) {
        landmines.Add(mine);
    } else if (auto* player = dynamic_cast<PlayerEntity*>(&entity)) {
        playerEntity = player;
    }
    // Asked once, on arrival: a later change of the answer does not bring the entity into the
    // frame loop.
    if (entity.NeedUpdate()) entitiesToUpdate.Add(&entity);
    entities.Add(entity.selfId, &entity);
    entity.EntityAddedToWorld();
    // In a running wave the newcomer is started at once, after it has been told that it is in the
    // world; otherwise the start of the loop does it.
    if (entityStarted) entity.EntityStarted();
}

void EntityRegistry::RemoveEntity(GameEntity& entity) {
    // A second removal does nothing, so a building is signalled as lost once even if it is first
    // marked for removal and later destroyed.
    if (!entities.Contains(entity.selfId)) return;
    if (auto* bullet = dynamic_cast<BulletEntity*>(&entity); bullet && bullet->aoe)
        RemoveEntity(*bullet->aoe);
    auto* building = dynamic_cast<BuildingEntity*>(&entity);
    // The zones are cleared while the building is still filed; the signal follows after TakeOut,
    // so receivers who count buildings no longer count this one.
    if (building) ZoneManager::Instance()->RemoveBuilding(*building, building->Reach());
    TakeOut(entity);
    if (!building) return;
    Signal<GameplayEvent::OnBuildingRemove>::Send(building, isRunOver);
    OnBuildingEntityUpdate();
}

void EntityRegistry::TakeOut(GameEntity& entity) {
    entities.Remove(entity.selfId);
    entitiesToUpdate.Remove(&entity);
    if (auto* character = dynamic_cast<CharacterEntity*>(&entity)) {
        characters.Remove(character->selfId);
        // Allies are not in the sorted list and spare themselves the search. For a foe both lists
        // shrink together, on which SortFoes relies.
        if (enemyCharacters.Remove(character))
            std::erase_if(enemyCharactersSortByDotIndex,
                          [&](auto& foe) { return foe.character == character; });
    } else if (auto* building = dynamic_cast<BuildingEntity*>(&entity)) {
        // hqEntity is left as it is, so that IsHQDead can still read the state of a headquarters
        // that was taken out.
        buildings.Remove(building);
        if (auto* team = dynamic_cast<AssaultTeamEntity*>(building)) assaultTeams.Remove(team);
        if (auto* laethissa = dynamic_cast<LaethissaEntity*>(building)) laethissaEntities.Remove(laethissa);
    } else if (auto* bullet = dynamic_cast<BulletEntity*>(&entity)) {
        bullets.Remove(bullet);
    } else if (auto* mine = dynamic_cast<LandMineEntity*>(&entity)) {
        landmines.Remove(mine);
    } else if (playerEntity.Get() == &entity) {
        playerEntity = nullptr;
    }
}

void EntityRegistry::DestroyGameEntity(GameEntity& entity) {
    if (auto* pooled = dynamic_cast<IPoolable*>(&entity)) return pooled->Recycle();
    // A character keeps its weapons, also in its pool.
    if (dynamic_cast<Weapon*>(&entity) && dynamic_cast<CharacterEntity*>(entity.parent.Get())) return;
    Destroy(&entity.GetObject());
}

std::vector<GameEntity*> EntityRegistry::All() const {
    std::vector<GameEntity*> all;
    for (auto& [_, entity] : entities) all.push_back(entity);
    return all;
}

// -- questions -----------------------------------------------------------------------

std::vector<CharacterEntity*> EntityRegistry::GetAllCharactersEntity(bool isEnemy,
                                                                     const std::string& characterType) const {
    std::vector<CharacterEntity*> found;
    // The dead are included as long as they have not been taken out.
    for (auto& [_, character] : characters) {
        if (character->IsEnemy() == isEnemy &&
            (characterType.empty() || character->GetEntityType() == characterType))
            found.push_back(character);
    }
    return found;
}

bool EntityRegistry::IsHQDead() const { return !hqEntity || hqEntity->IsDead; }

std::vector<std::shared_ptr<TilePath>> EntityRegistry::PathsWithFoes() const {
    std::vector<std::shared_ptr<TilePath>> paths;
    // One entry per foe, the nearest first: a path with three foes on it appears three times. Foes
    // that came after the last sorting are not among them yet.
    for (const FoeOnPath& foe : enemyCharactersSortByDotIndex) paths.push_back(foe.character->path);
    return paths;
}

GameEntity* EntityRegistry::GetEntityBySelfId(int32_t selfId) const {
    // Find gives a pointer to the stored pointer, or null. An entity that is dying is still filed
    // but counts as not found.
    GameEntity* const* found = entities.Find(selfId);
    return found && !(*found)->IsDead ? *found : nullptr;
}

std::vector<BuildingEntity*> EntityRegistry::GetListOfAllBuildings() const {
    return {buildings.begin(), buildings.end()};
}

std::vector<BuildingEntity*> EntityRegistry::GetListOfSpecificBuildingData(const BuildingData& data) const {
    std::vector<BuildingEntity*> found = GetListOfAllBuildings();
    std::erase_if(found, [&](BuildingEntity* one) { return one->data != &data; });
    return found;
}

int32_t EntityRegistry::GetBuildingsCounterByTowerType(const std::string& towerType) const {
    return static_cast<int32_t>(
        std::ranges::count_if(buildings, [&](BuildingEntity* one) { return one->IsDataType(towerType); }));
}

int32_t EntityRegistry::GetCountOfActivatedNeutralBuildings() const {
    return static_cast<int32_t>(std::ranges::count_if(buildings, [](BuildingEntity* one) {
        auto* neutral = dynamic_cast<NeutralTowerEntity*>(one);
        return neutral && neutral->isActive;
    }));
}

int64_t EntityRegistry::GetBuildingProduction(GameplayEvent gameplayEvent, CurrencyType type,
                                              const RunAhead& run) const {
    int64_t sum = playerEntity ? playerEntity->GetIncome(gameplayEvent, type, run) : 0;
    for (BuildingEntity* building : buildings) sum += building->GetProductions(gameplayEvent, type, run);
    return sum;
}

int64_t EntityRegistry::GetTotalProduction(CurrencyType type, const RunAhead& run) const {
    return GetBuildingProduction(GameplayEvent::RoundBegin, type, run) +
           GetBuildingProduction(GameplayEvent::WaveBegin, type, run);
}

// -- ids in the save -----------------------------------------------------------------

int64_t EntityRegistry::GetNewSavedEntityId() {
    while (entitySavedIds.Contains(currentSavedEntityId)) currentSavedEntityId++;
    // With 1 and 2 in use it returns 3 and goes on from 4. The id is not entered as used, which is
    // left to AddSavedEntityId. As the counter never goes back, an id freed below it is not given
    // out again.
    return currentSavedEntityId++;
}

// All Laethissa towers share theirs.
void EntityRegistry::RemoveSavedEntityId(int64_t id) {
    // The shared id stays entered when one of these towers goes, since others may still carry it.
    if (id != LaethissaEntity::RESERVED_SAVED_ID) entitySavedIds.Remove(id);
}

}  // namespace keepfront
