/*
 * Runs the wave in one coroutine that makes a pass per frame: put the foes in order, call back for
 * finished deaths, destroy what has waited long enough, move everybody, then file out whoever was
 * marked. Leaving takes two steps, first out of the registry's lists and later, measured in
 * gameTime, out of existence, so an entity marked in the middle of a pass stays valid for the
 * others. Moving writes tiles and steps back into the sorted list, by which the next pass sorts.
 * The purges and Clear skip the waiting and destroy at once.
 */
#include "game/entities/EntityManager.h"

#include "engine/core/Time.h"
#include "framework/pool/PoolManager.h"
#include "framework/time/CoroutineRunner.h"
#include "game/Services.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/PlayerEntity.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/buildings/TowerEntity.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/LandMineEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/rules/GameEffectsService.h"

namespace keepfront {

COMPONENT(EntityManager)

void EntityManager::OnInitialize() {
    MessageRelay::Register<GameplayEvent>(this);
    deletedWorldAnchor = SceneObject::Create("Deleted", &GetTransform());
    deletedWorldAnchor->SetActive(false);
    RunningGame::Get().countedBuildings = [](const GameEffect& effect) {
        GameEntity* owner = Instance()->GetEntityBySelfId(effect.SelfId);
        return owner ? owner->GetGameEffectScaleValue(effect, {}) : 0;
    };
    RunningGame::Get().hqHealth = [] {
        HQEntity* hq = Instance()->GetHQEntity();
        // hqEntity may still be set after the headquarters has left the lists, so Buildings()
        // decides whether it counts.
        return hq && Instance()->Buildings().Contains(hq) ? hq->maxHp.baseValue + hq->maxHp.rawModifier : 0;
    };
    RunningGame::Get().hqArmorWithout = [](const GameEffectData& one) {
        HQEntity* hq = Instance()->GetHQEntity();
        if (!hq) return 0.0f;
        // Works backwards from the present armor: each applied effect with this very data object,
        // compared by address, is reverted in turn. Without a match the present armor comes back.
        float armor = hq->armor;
        for (const auto& effect : hq->GetAppliedGameEffects(true)) {
            if (effect->data.get() == &one) armor = effect->RevertFloatValue(armor);
        }
        return armor;
    };
}

void EntityManager::OnDestroy() {
    MessageRelay::Unregister<GameplayEvent>(this);
    updater.Stop();
    StopAllSpawnRoutines();
}

void EntityManager::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message != GameplayEvent::WaveBegin) return;
    for (GameEntity* entity : All()) entity->OnWaveBeginMessage();
}

// -- the frame loop ------------------------------------------------------------------

void EntityManager::StartTheEntityUpdater() {
    StopTheEntityUpdater();
    isRoundPurged = false;
    updater = CoroutineRunner::RunCoroutine(UpdateEntities());
}

void EntityManager::StopTheEntityUpdater() {
    if (!updater) return;
    updater.Stop();
    for (GameEntity* entity : All()) entity->EntityStopped();
    // From here on AddEntity starts nobody; who comes during the halt is started with all others
    // when the loop begins anew.
    entityStarted = false;
    Time::PictureFirst();
}

Routine EntityManager::UpdateEntities() {
    while (!RunningGame::Get().isSwarmReady()) co_await FrameEnd();
    for (GameEntity* entity : All()) entity->EntityStarted();
    entityStarted = true;
    // The clock is read when the loop begins, so the first pass covers next to no time, whatever
    // the halt lasted. After that each pass gets the time since the one before: from 9.98 to 10.00
    // it is 0.02.
    for (double last = Time::Now();;) {
        Pass(static_cast<float>(Time::Now() - std::exchange(last, Time::Now())));
        co_await FrameEnd();
    }
}

void EntityManager::Pass(float seconds) {
    // The order counts: sorting uses the steps that the last move wrote down, and removal comes at
    // the end so that whoever is marked while others move stays in the lists until all have moved.
    SortFoes();
    CompleteDeaths(seconds);
    DestroyDeleted(seconds);
    MoveEntities(seconds);
    for (GameEntity* entity : std::exchange(entitiesToRemove, {})) RemoveEntity(*entity);
}

// Who goes directly is measured in a straight line from tile (0, 0), cut to a whole number: (3, 4)
// gives 5, (2, 2) gives 2 from 2.83. All others count their steps on the path.
static int32_t StepsToHQ(const CharacterEntity& character) {
    if (!character.IsDirectToHQ()) return character.dotIndex;
    return static_cast<int32_t>(glm::length(character.currentTilePos.ConvertToVector2()));
}

// As long as nobody comes, they are nearly in order already.
void EntityManager::SortFoes() {
    auto& foes = enemyCharactersSortByDotIndex;
    // Comparing sizes is enough: TakeOut erases a foe from both lists, so a difference means that
    // somebody came or that the sorted list was emptied.
    if (foes.size() != enemyCharacters.size()) {
        foes.clear();
        for (CharacterEntity* foe : enemyCharacters)
            foes.push_back({foe->currentTilePos, StepsToHQ(*foe), foe});
        std::ranges::stable_sort(foes, {}, &FoeOnPath::dotIndex);
        return;
    }
    // An insertion sort, with one look per foe when nobody has changed places. Steps of 3, 5, 4
    // need a single shift, and equal steps keep their order.
    for (size_t i = 1; i < foes.size(); i++) {
        FoeOnPath foe = foes[i];
        size_t place = i;
        for (; place > 0 && foes[place - 1].dotIndex > foe.dotIndex; place--) foes[place] = foes[place - 1];
        foes[place] = foe;
    }
}

void EntityManager::CompleteDeaths(float seconds) {
    std::vector<int32_t> due;
    for (auto& [id, item] : deadRoutineItems) {
        item.dieTimeout -= seconds;
        if (item.dieTimeout <= 0) due.push_back(id);
    }
    for (int32_t id : due) {
        // An earlier callback may have taken this one out, hence the second look. The item is
        // removed before its own callback runs, so that a new entry made there survives.
        DeadRoutineItem* item = deadRoutineItems.Find(id);
        if (!item) continue;
        auto complete = std::move(item->onTimeoutComplete);
        deadRoutineItems.Remove(id);
        complete();
    }
}

// All wait equally long: who was marked first goes first.
void EntityManager::DestroyDeleted(float seconds) {
    gameTime += seconds;
    std::vector<GameEntity*> due;
    for (auto& [entity, end] : entitiesToDelete) {
        if (end >= gameTime) break;
        due.push_back(entity);
    }
    for (GameEntity* entity : due) RemoveAndDestroy(*entity);
}

void EntityManager::MoveEntities(float seconds) {
    moving.assign(entitiesToUpdate.begin(), entitiesToUpdate.end());
    for (GameEntity* entity : moving) entity->PreUpdate();
    for (GameEntity* entity : moving) entity->EntityUpdateManagement(seconds);
    // Only the values are refreshed, not the order: nobody changes places in the list until
    // SortFoes runs again.
    for (FoeOnPath& foe : enemyCharactersSortByDotIndex) {
        foe.tile = foe.character->currentTilePos;
        foe.dotIndex = StepsToHQ(*foe.character);
    }
}

Routine EntityManager::WaitEndOfWave() {
    auto isFoeAlive = [](CharacterEntity* foe) { return !foe->IsDead; };
    auto diesLong = [](CharacterEntity* foe) { return foe->dieTimeout > 1.5f; };
    // quiet is what remains of the time without foes. A foe alive or still to come sets it back to
    // 1.5 s, and a pause holds it. A dead foe with a dieTimeout above 1.5 s keeps the wave open
    // even when quiet is used up; the fall of the headquarters ends the wait at once.
    for (float quiet = 1.5f; (quiet > 0 || std::ranges::any_of(enemyCharacters, diesLong)) && !IsHQDead();) {
        if (IsAnyFoeComing() || std::ranges::any_of(enemyCharacters, isFoeAlive)) {
            quiet = 1.5f;
        } else if (!IsPaused()) {
            quiet -= Time::Delta();
        }
        co_await FrameEnd();
    }
    if (IsHQDead()) co_await Seconds(1);
    for (BulletEntity* bullet : std::vector(bullets.begin(), bullets.end())) {
        bullet->MarkForRemoval();
        bullet->MarkForDeletion();
    }
}

// -- leaving ---------------------------------------------------------------------------

void EntityManager::MarkForRemoval(GameEntity& entity) {
    if (entities.Contains(entity.selfId)) entitiesToRemove.Add(&entity);
}

void EntityManager::MarkForDeletion(GameEntity& entity) {
    // The first mark counts: a second one neither postpones the end nor moves the entity again. A
    // pause prolongs the wait, as gameTime stands still.
    if (!entities.Contains(entity.selfId) ||
        !entitiesToDelete.Add(&entity, gameTime + GameEntity::deletionCountDown))
        return;
    // Shots stay where they have hit: their trails still fade.
    if (!dynamic_cast<BulletEntity*>(&entity))
        entity.GetTransform().SetParent(&deletedWorldAnchor->transform);
}

void EntityManager::AddToDeadRoutine(GameEntity& entity, float dieTimeout,
                                     std::function<void()> onTimeoutComplete) {
    deadRoutineItems[entity.selfId] = {dieTimeout, std::move(onTimeoutComplete)};
}

void EntityManager::RemoveFromDeadRoutine(GameEntity& entity) { deadRoutineItems.Remove(entity.selfId); }

// It is being destroyed, or goes back to its pool.
void EntityManager::Forget(GameEntity& entity) {
    TakeOut(entity);
    entitiesToRemove.Remove(&entity);
    entitiesToDelete.Remove(&entity);
}

// A death that is still to come is dropped: the next unit of the pool's object has the same id.
void EntityManager::TakeOut(GameEntity& entity) {
    CharacterSpawner::TakeOut(entity);
    deadRoutineItems.Remove(entity.selfId);
}

void EntityManager::RemoveAndDestroy(GameEntity& entity) {
    // Does nothing for one that has left the lists already; Forget then clears the marks it still
    // has, or a later pass would work on a destroyed or recycled object.
    RemoveEntity(entity);
    Forget(entity);
    DestroyGameEntity(entity);
}

void EntityManager::RemoveAndDestroyAllCharactersEntity() {
    enemyCharactersSortByDotIndex.clear();
    for (auto& [_, character] : OrderedMap(characters)) RemoveAndDestroy(*character);
}

void EntityManager::KillLaetissaEntities() {
    for (LaethissaEntity* tower : std::vector(laethissaEntities.begin(), laethissaEntities.end()))
        tower->ApplyDamage(100000, &PlayerEntity::GetInstance(), 1, false);
}

void EntityManager::BlockCurrentBuildingsCancelOption() {
    for (BuildingEntity* building : buildings) building->FullySet();
}

void EntityManager::PurgeRoundEntities() {
    isRoundPurged = true;
    StopAllSpawnRoutines();
    // A dead character can stand in characters and in entitiesToDelete at once; the set sees to it
    // that it is destroyed a single time.
    OrderedSet<GameEntity*> leaving;
    for (BulletEntity* bullet : bullets) leaving.Add(bullet);
    for (LandMineEntity* mine : landmines) leaving.Add(mine);
    for (AssaultTeamEntity* team : assaultTeams) leaving.Add(team);
    for (auto& [entity, _] : entitiesToDelete) leaving.Add(entity);
    for (auto& [_, character] : characters) leaving.Add(character);
    enemyCharactersSortByDotIndex.clear();
    for (GameEntity* entity : leaving) RemoveAndDestroy(*entity);
}

void EntityManager::PurgeLaetissaEntities() {
    for (LaethissaEntity* tower : std::vector(laethissaEntities.begin(), laethissaEntities.end()))
        RemoveAndDestroy(*tower);
    LaethissaEntity::CleanStaticData();
}

void EntityManager::Clear() {
    updater.Stop();
    updater = {};
    entityStarted = false;
    PurgeRoundEntities();
    // RemoveEntity sends this flag along, by which receivers can tell the end of the run from the
    // loss of one building.
    isRunOver = true;
    for (GameEntity* entity : All()) {
        if (entities.Contains(entity->selfId)) RemoveAndDestroy(*entity);
    }
    isRunOver = false;
    LaethissaEntity::CleanStaticData();
    EntityFactory::Instance().ResetCharacterCaching();
    PoolManager::UnloadAssets();
}

// -- bullets ---------------------------------------------------------------------------

// How many characters of each kind the effects in force may send out.
static std::map<std::string, int32_t> SpawnedPopulations() {
    std::map<std::string, int32_t> populations;
    for (auto& effect : Services::GameEffectsService().AllEffects()) {
        if (effect->data->gameEffectType != GameEffectType::SpawnCharacters) continue;
        for (auto& characters : effect->data->characterEffects)
            populations[characters.characterType] += characters.population;
    }
    return populations;
}

void EntityManager::UpdateBulletPools() {
    std::map<BulletPoolDataId, int32_t> counts;
    // Pools that nobody needs keep this 0 and are set to it below.
    for (auto& pool : EnumItems<BulletPoolDataId>()) counts[pool.value] = 0;
    auto add = [&](EntityWithWeaponSlots& entity, auto bulletsOf) {
        for (auto& slot : entity.weaponSlots) {
            Weapon& weapon = *slot->weapon;
            if (weapon.weaponData) counts[weapon.weaponData->GetBulletData().templateId] += bulletsOf(weapon);
        }
    };

    for (BuildingEntity* building : buildings)
        add(*building, [](Weapon& weapon) { return weapon.enable ? weapon.bulletsInstancesNeeded : 1; });

    auto populations = SpawnedPopulations();
    for (CharacterEntity* character : EntityFactory::Instance().CharacterByEntity()) {
        // A kind that no effect sends out gets 0 and needs one bullet per weapon, for the cached
        // character itself. With a population of 5 and a need of 3 it is 1 + 5 * 3 = 16. The need
        // is calculated first because the sum reads it.
        int32_t population = populations[character->GetEntityType()];
        add(*character, [&](Weapon& weapon) {
            if (population > 0) weapon.CalculateBulletsNeeded();
            return 1 + population * weapon.bulletsInstancesNeeded;
        });
    }
    for (auto& [pool, count] : counts) PoolManager::SetPoolCountTo<BulletEntity>(count, pool);
}

}  // namespace keepfront
