#pragma once

#include "engine/scene/SceneObject.h"
#include "framework/util/AnyEnum.h"

#include <functional>
#include <map>
#include <string>

namespace keepfront {

class BuildingData;
class BuildingEntity;
class CharacterData;
class CharacterEntity;
class GameEntity;

// Makes entities from the ids of their definitions. Characters come from pools: one of each kind is set up in
// full and kept out of sight, and all others copy it.
class EntityFactory : public Component {
public:
    static EntityFactory& Instance();

    using Callback = std::function<void(BuildingEntity&)>;
    void InstantiateHQ(const std::string& buildingId, Transform* parent, const Callback& callback);
    // Without effects it only serves to look for a place.
    void InstantiateRegularTower(const std::string& buildingId, Transform* parent, bool applyGameEffects,
                                 GameEntity* entityParent, const Callback& callback);
    void InstantiateNeutralTower(const std::string& buildingId, Transform* parent, const Callback& callback);
    static std::string GetRandomBuildingId();  // of a tower, whatever it is

    // Characters may come in a later frame.
    using CharacterCallback = std::function<void(CharacterEntity&)>;
    void InstantiateEnemyCharacter(const std::string& characterId, CharacterCallback callback);
    void InstantiateAllyCharacter(const std::string& characterId, GameEntity* parentEntity,
                                  CharacterCallback callback);

    // The characters from which others are copied.
    std::vector<CharacterEntity*> CharacterByEntity() const;
    void ResetCharacterCaching();

protected:
    void OnWake() override;

private:
    struct Order {
        const CharacterData* data = nullptr;
        AnyEnum pool;
        std::string name;
        Ref<GameEntity> parent;
        CharacterCallback callback;
    };

    int64_t instanceCount = 0;  // of all that was made
    Ref<SceneObject> cachingEntitiesAnchor;
    std::map<std::string, Ref<CharacterEntity>> characterCaching;

    void Instantiate(const BuildingData& data, Transform* parent, bool applyGameEffects,
                     GameEntity* entityParent, const Callback& callback);
    std::string NextName(const std::string& id);
    void InstantiateCharacter(Order order);
    void Complete(Order order, CharacterEntity& character);
    Routine CopyFromCacheWithWait(Order order, Ref<CharacterEntity> newEntity, Ref<CharacterEntity> cached);
};

}  // namespace keepfront
