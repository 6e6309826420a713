/*
 * Creates the pools for areas of effect, bullets, allies and enemies when the component wakes.
 * Each list of entries is set against all ids of its kind, and CreatePools makes no more than one
 * pool for an id within a list.
 */
#include "game/entities/PoolBootstrap.h"

#include "engine/scene/World.h"
#include "framework/pool/PoolManager.h"
#include "game/data/CharacterPool.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/ids/CharactersType.h"

namespace keepfront {

class AreaOfEffect;
class BulletEntity;
class CharacterEntity;

COMPONENT(PoolBootstrap)

template <class Id>
static AnyEnum PoolOfEnum(const Id& id) {
    return id;
}
static AnyEnum PoolOfCharacter(const ContentRef<CharacterData>& id) { return PoolOf(id); }

template <class Id>
static std::vector<Id> AllOf() {
    std::vector<Id> all;
    for (auto& id : EnumItems<Id>()) {
        // NONE stands for no kind at all and gets no pool.
        if (id.name != "NONE") all.push_back(id.value);
    }
    return all;
}
static std::vector<ContentRef<CharacterData>> AllOf(const std::vector<std::string>& ids) {
    return {ids.begin(), ids.end()};
}

// Whoever starts with the scene may need a bullet at once.
void PoolBootstrap::OnWake() {
    World::Survive(GetObject());
    CreatePools<AreaOfEffect>(aoesData, AllOf<AreaOfEffectPoolDataId>(), PoolOfEnum);
    CreatePools<BulletEntity>(bulletsData, AllOf<BulletPoolDataId>(), PoolOfEnum);
    CreatePools<CharacterEntity>(alliesData, AllOf(AllyCharactersType::Keys), PoolOfCharacter);
    CreatePools<CharacterEntity>(enemiesData, AllOf(EnemyCharactersType::Keys), PoolOfCharacter);
}

// Entries with ids go first, whatever their place in the list, so that those without can take what
// is left. With ids A, B and C and one entry naming A, an entry without ids serves B and C.
template <class T, class Id>
void PoolBootstrap::CreatePools(const std::vector<PoolEntry<Id>>& entries, const std::vector<Id>& all,
                                AnyEnum (*poolOf)(const Id&)) {
    Transform* container = pooledEntitiesContainer ? &pooledEntitiesContainer->transform : nullptr;
    std::set<Id> named;
    auto create = [&](const PoolableData& data, const std::vector<Id>& ids) {
        for (const Id& id : ids) {
            // insert fails for an id already served, so the first entry to name it wins. A second
            // entry without ids finds nothing left.
            if (named.insert(id).second)
                PoolManager::CreatePool<T>(data.Amount, data.TemplateAddress, poolOf(id), container);
        }
    };
    for (const auto& [ids, data] : entries) create(data, ids);
    for (const auto& [ids, data] : entries) {
        if (ids.empty()) create(data, all);
    }
}

}  // namespace keepfront
