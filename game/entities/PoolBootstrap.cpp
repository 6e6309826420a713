#include "game/entities/PoolBootstrap.h"

#include "engine/scene/World.h"
#include "framework/pool/PoolManager.h"

namespace keepfront {

class AreaOfEffect;
class BulletEntity;
class CharacterEntity;

COMPONENT(PoolBootstrap)

// Whoever starts with the scene may need a bullet at once.
void PoolBootstrap::OnWake() {
    World::Survive(GetObject());
    CreatePools<AreaOfEffect>(aoesData);
    CreatePools<BulletEntity>(bulletsData);
    CreatePools<CharacterEntity>(alliesData);
    CreatePools<CharacterEntity>(enemiesData);
}

template <class T, class Id>
void PoolBootstrap::CreatePools(const std::vector<PoolEntry<Id>>& entries) {
    Transform* container = pooledEntitiesContainer ? &pooledEntitiesContainer->transform : nullptr;
    std::set<Id> named;
    auto create = [&](const PoolableData& data, Id id) {
        if (named.insert(id).second)
            PoolManager::CreatePool<T>(data.Amount, data.TemplateAddress, id, container);
    };
    for (const auto& [ids, data] : entries) {
        for (Id id : ids) create(data, id);
    }
    for (const auto& [ids, data] : entries) {
        for (auto& id : EnumItems<Id>()) {
            if (ids.empty() && id.name != "NONE") create(data, id.value);
        }
    }
}

}  // namespace keepfront
