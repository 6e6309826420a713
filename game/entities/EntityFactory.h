#pragma once

#include "framework/util/MonoSingleton.h"

#include <functional>
#include <string>

namespace keepfront {

class BuildingEntity;
class CharacterEntity;
class GameEntity;

// Makes entities from the ids of their definitions. Characters come from pools: one of each kind is set up in
// full and kept out of sight, and all others copy it.
class EntityFactory : public Component {
public:
    static EntityFactory& Instance();

    // Callbacks may come in a later frame.
    virtual void InstantiateHQ(const std::string& buildingId, Transform* parent,
                               std::function<void(BuildingEntity&)> callback) = 0;
    // Without effects it only serves to look for a place.
    virtual void InstantiateRegularTower(const std::string& buildingId, Transform* parent,
                                         bool applyGameEffects, GameEntity* entityParent,
                                         std::function<void(BuildingEntity&)> callback) = 0;
    virtual void InstantiateNeutralTower(const std::string& buildingId, Transform* parent,
                                         std::function<void(BuildingEntity&)> callback) = 0;
    virtual void InstantiateEnemyCharacter(const std::string& characterId,
                                           std::function<void(CharacterEntity&)> callback) = 0;
    virtual void InstantiateAllyCharacter(const std::string& characterId, GameEntity* parentEntity,
                                          std::function<void(CharacterEntity&)> callback) = 0;

    // The characters from which others are copied.
    virtual std::vector<CharacterEntity*> CharacterByEntity() const = 0;
    virtual void ResetCharacterCaching() = 0;

protected:
    void OnWake() override;
};

}  // namespace keepfront
