#pragma once

#include "engine/core/Fields.h"
#include "engine/scene/SceneObject.h"
#include "framework/util/AnyEnum.h"
#include "game/data/ContentRef.h"
#include "game/data/ids/AreaOfEffectPoolDataId.h"
#include "game/data/ids/BulletPoolDataId.h"

namespace keepfront {

class CharacterData;

struct PoolableData {
    int32_t Amount = 0;  // to begin with
    std::string TemplateAddress;
    FIELDS(Amount, TemplateAddress)
};

// One template may serve many kinds; an entry without ids serves all those that no other entry names.
template <class Id>
struct PoolEntry {
    std::vector<Id> ids;
    PoolableData data;
    FIELDS(ids, data)
};

// Makes the pools of all that fights and flies, as designers list them in the scene.
class PoolBootstrap : public Component {
public:
    Ref<SceneObject> pooledEntitiesContainer;
    std::vector<PoolEntry<AreaOfEffectPoolDataId>> aoesData;
    std::vector<PoolEntry<BulletPoolDataId>> bulletsData;
    std::vector<PoolEntry<ContentRef<CharacterData>>> alliesData, enemiesData;
    FIELDS(pooledEntitiesContainer, aoesData, bulletsData, alliesData, enemiesData)

protected:
    void OnWake() override;

private:
    template <class T, class Id>
    void CreatePools(const std::vector<PoolEntry<Id>>& entries, const std::vector<Id>& all,
                     AnyEnum (*poolOf)(const Id&));
};

}  // namespace keepfront
