/*
 * Makes buildings and units and hands each to the caller's callback. A building is created from
 * its template and set up at once. A unit comes from a pool and copies its values from a cached
 * unit of the same data name, which the first order for that name sets aside. The copy waits until
 * the cached unit's weapons are ready, so a unit's callback may run frames after the order.
 * ResetCharacterCaching gives the cached units back.
 */
#include "game/entities/EntityFactory.h"

#include "engine/core/ProcessState.h"
#include "engine/scene/Template.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/pool/PoolManager.h"
#include "game/data/CharacterPool.h"
#include "game/data/ids/TowersType.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/rules/RandomService.h"

namespace keepfront {

COMPONENT(EntityFactory)

static ProcessState<Ref<EntityFactory>> factory;

// Needs OnWake to have run, which sets the pointer.
EntityFactory& EntityFactory::Instance() { return **factory; }

void EntityFactory::OnWake() {
    *factory = this;
    cachingEntitiesAnchor = SceneObject::Create("Cached", &GetTransform());
    // Cached units are put under this inactive object, which keeps them out of the running scene.
    cachingEntitiesAnchor->SetActive(false);
}

std::string EntityFactory::NextName(const std::string& id) {
    // Buildings and units share one counter: after Wall_7 the next unit may end in _8, so the
    // numbers of one id can have gaps.
    return fmt::format("{}_{}", id, instanceCount++);
}

// -- buildings -------------------------------------------------------------------------

void EntityFactory::InstantiateHQ(const std::string& buildingId, Transform* parent,
                                  const Callback& callback) {
    Instantiate(BuildingData::ResourceLoadHQ(buildingId), parent, true, nullptr, callback);
}

void EntityFactory::InstantiateRegularTower(const std::string& buildingId, Transform* parent,
                                            bool applyGameEffects, GameEntity* entityParent,
                                            const Callback& callback) {
    Instantiate(BuildingData::ResourceLoadRegular(buildingId), parent, applyGameEffects, entityParent,
                callback);
}

void EntityFactory::InstantiateNeutralTower(const std::string& buildingId, Transform* parent,
                                            const Callback& callback) {
    const auto* data = Database::Find<BuildingData>(buildingId);
    // An unknown id ends here with a log line, and the callback is not called.
    if (!data) return LogError(*this, "BuildingData not found ({})", buildingId);
    Instantiate(*data, parent, true, nullptr, callback);
}

std::string EntityFactory::GetRandomBuildingId() {
    auto last = static_cast<int32_t>(TowersType::Keys.size()) - 1;
    return std::string(TowersType::Keys[RandomService::Range(RandomType::Zone, 0, last)]);
}

void EntityFactory::Instantiate(const BuildingData& data, Transform* parent, bool applyGameEffects,
                                GameEntity* entityParent, const Callback& callback) {
    const Template* form = Template::Load(data.templateAddress);
    if (!form) throw std::out_of_range(fmt::format("{}: no template '{}'", data.name, data.templateAddress));
    auto* building = form->Instantiate(parent)->Get<BuildingEntity>();
    building->GetObject().name = NextName(data.name);
    // The parent is set before SetData, so it is already known while the data and effects are
    // applied.
    if (entityParent) building->SetParent(entityParent);
    building->SetData(data, applyGameEffects);
    callback(*building);
}

// -- characters ------------------------------------------------------------------------

void EntityFactory::InstantiateEnemyCharacter(const std::string& characterId, CharacterCallback callback) {
    InstantiateCharacter({.data = &CharacterData::ResourceLoadEnemy(characterId),
                          .pool = PoolOf(characterId),
                          .name = NextName("Character" + characterId),
                          .callback = [callback = std::move(callback)](CharacterEntity& character) {
                              // Runs after CopyDataFrom, so the bonus works on the copied values
                              // and the caller gets them with it included.
                              character.ApplyTensionBonus();
                              callback(character);
                          }});
}

void EntityFactory::InstantiateAllyCharacter(const std::string& characterId, GameEntity* parentEntity,
                                             CharacterCallback callback) {
    InstantiateCharacter({.data = &CharacterData::ResourceLoadAlly(characterId),
                          .pool = PoolOf(characterId),
                          .name = NextName("Character" + characterId),
                          .parent = parentEntity,
                          .callback = std::move(callback)});
}

void EntityFactory::InstantiateCharacter(Order order) {
    // Copied out first, because the order is moved into the callback before Acquire needs the
    // pool.
    AnyEnum pool = order.pool;
    auto complete = [self = Ref(this), order = std::move(order)](CharacterEntity* character) {
        if (self) self->Complete(order, *character);
    };
    PoolManager::Acquire<CharacterEntity>(pool, std::move(complete));
}

// The first unit to arrive for a data name becomes the cached one, and the order is sent again for
// another. So a first order for a name takes two units from the pool, and the next order takes
// one. The check is made on arrival, so of two orders under way at once only the first to arrive
// fills the cache.
void EntityFactory::Complete(Order order, CharacterEntity& character) {
    Ref<CharacterEntity>& cached = characterCaching[order.data->name];
    if (!cached) {
        // Must be set before the order is sent again, or the next unit would find the cache empty
        // and be set aside too.
        cached = &character;
        character.GetObject().name = order.data->name + "_cached";
        character.GetTransform().SetParent(&cachingEntitiesAnchor->transform);
        character.SetData(*order.data);
        return InstantiateCharacter(std::move(order));
    }
    character.GetObject().name = order.name;
    character.SetParent(order.parent);
    Start(CopyFromCacheWithWait(std::move(order), &character, cached));
}

// When the run ends in the meantime, nobody waits for it any more.
Routine EntityFactory::CopyFromCacheWithWait(Order order, Ref<CharacterEntity> newEntity,
                                             Ref<CharacterEntity> cached) {
    while (cached && !cached->WeaponsAreReady()) co_await NextFrame{};
    // Without a cached unit there is nothing to copy, so the new one goes back to its pool and the
    // callback is not called.
    if (!cached) {
        newEntity->Recycle();
        co_return;
    }
    newEntity->CopyDataFrom(*cached);
    order.callback(*newEntity);
}

// Gives the cached units, at most one for each data name, not those handed to callers.
std::vector<CharacterEntity*> EntityFactory::CharacterByEntity() const {
    std::vector<CharacterEntity*> all;
    for (auto& [_, character] : characterCaching) {
        if (character) all.push_back(character);
    }
    return all;
}

void EntityFactory::ResetCharacterCaching() {
    // The map is emptied before the first Recycle, so code that this sets off finds no old
    // entries. The next order for a name caches a unit anew.
    for (auto& [_, character] : std::exchange(characterCaching, {})) {
        if (character) character->Recycle();
    }
}

}  // namespace keepfront
