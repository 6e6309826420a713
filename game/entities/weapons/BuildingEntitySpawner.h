#pragma once

#include "engine/scene/Template.h"
#include "game/board/places/GlobalizedTilePos.h"

namespace keepfront {

class BuildingEntity;
class BulletEntity;
class GameEntity;
class TileBasement;

// On a weapon: where it shoots, a tower is built instead of a hit. It counts for the building that shoots.
class BuildingEntitySpawner : public Component {
public:
    std::string towersType;  // empty: the variant of the building that shoots, such as the team of a helipad
    Event<BuildingEntity&> OnBuildingSpawned;
    FIELDS(towersType, OnBuildingSpawned)

    void SpawnTheBuilding(BulletEntity& bullet);

protected:
    void OnWake() override;

private:
    using Delivery = std::shared_ptr<Ref<BuildingEntity>>;

    Routine Build(Ref<GameEntity> owner, GlobalizedTilePos place, std::string bulletName);
    std::vector<TileBasement*> PlacesNear(const GlobalizedTilePos& wanted) const;
    Delivery Order(bool isPreview, GameEntity* owner) const;
    void Place(BuildingEntity& tower, float angle, const GlobalizedTilePos& place);
};

}  // namespace keepfront
