/*
 * Turns a weapon's shots into towers. Each shot loses its area damage and starts a routine that
 * orders a tower and a preview and waits until both are there. The preview is then tried on the
 * free tiles, the nearest to the target first, and the real tower takes over the tile and angle
 * that fit. The preview is destroyed in any case, the tower only if no place was found.
 */
#include "game/entities/weapons/BuildingEntitySpawner.h"

#include "engine/scene/World.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/messaging/MessageRelay.h"
#include "game/board/TileBasement.h"
#include "game/board/ZoneManager.h"
#include "game/board/inhand/ZonePreviewScreen.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/TargetSearch.h"

namespace keepfront {

COMPONENT(BuildingEntitySpawner)

void BuildingEntitySpawner::OnWake() {
    Get<Weapon>()->OnFire.Add(this, [this](BulletEntity& bullet, Transform&) { SpawnTheBuilding(bullet); });
}

static std::string VariantOf(const std::string& buildingType) {
    // The first building that names this type among its variantOfTowerTypes is taken.
    for (const BuildingData* one : Database::All<BuildingData>()) {
        if (std::ranges::count(one->variantOfTowerTypes, buildingType)) return one->name;
    }
    return "";
}

void BuildingEntitySpawner::SpawnTheBuilding(BulletEntity& bullet) {
    bullet.DisableAoe();
    // A type that is set already is kept; one that is found here serves the later shots too.
    if (towersType.empty()) towersType = VariantOf(bullet.GetClosestRelevantParent().GetEntityType());
    Transform* target = bullet.targetTransform ? bullet.targetTransform->GetTargetRootTransform() : nullptr;
    // The routine goes on over several frames, so it gets the owner as a Ref and the place and
    // name as its own copies, and doesn't depend on the bullet.
    if (target)
        Start(Build(&bullet.GetClosestRelevantParent(),
                    GlobalizedTilePos::ConvertFromWorldPos(target->Position()), bullet.GetFullName()));
}

// Another one may have landed there meanwhile.
std::vector<TileBasement*> BuildingEntitySpawner::PlacesNear(const GlobalizedTilePos& wanted) const {
    Weapon& weapon = *Get<Weapon>();
    WeaponInstance nobody(weapon, {}, 0);
    std::vector<TileBasement*> places = TargetSearch(weapon, nobody).FreeTiles(false);
    // Squared distances are enough for the order: tiles at (1,0), (1,1) and (2,0) from the wanted
    // one count 1, 2 and 4. Equal ones keep the order in which they were found.
    std::ranges::stable_sort(places, {}, [&](TileBasement* tile) {
        const GlobalizedTilePos way = tile->globalizedTilePos - wanted;
        return way.X * way.X + way.Y * way.Y;
    });
    return places;
}

// A second tower, the preview, looks for the angle at which the first one fits.
Routine BuildingEntitySpawner::Build(Ref<GameEntity> owner, GlobalizedTilePos place, std::string bulletName) {
    Delivery tower = Order(false, owner), preview = Order(true, nullptr);
    while (!*tower || !*preview) co_await NextFrame();
    co_await FrameEnd();

    // Once the round is purged no tile is tried, and both towers are destroyed without a warning.
    bool fits = false, isLate = EntityManager::Instance()->IsRoundPurged();
    for (TileBasement* tile : isLate ? std::vector<TileBasement*>() : PlacesNear(place)) {
        tile->AddEntityPreview(**preview);
        // The test comes before the count, so there are up to four turns and a fifth test after
        // the last. The next tile begins with the angle reached here.
        for (int turns = 0; !(fits = (*preview)->ValidatePlacement()) && turns < 4; turns++)
            (*preview)->RotateToRight(false);
        tile->RemoveEntityPreview();
        // Set for tiles that don't fit too, so the warning names the last one tried.
        place = tile->globalizedTilePos;
        if (fits) break;
    }
    // The angle must be read before the preview is destroyed.
    float angle = (*preview)->rotationAngle;
    Destroy(&(*preview)->GetObject());
    if (fits) {
        Place(**tower, angle, place);
    } else {
        Destroy(&(*tower)->GetObject());
        if (!isLate)
            LogWarning(*this, "BuildingEntity({}) spawning failed at ({},{}) from {}", towersType, place.X,
                       place.Y, bulletName);
    }
}

BuildingEntitySpawner::Delivery BuildingEntitySpawner::Order(bool isPreview, GameEntity* owner) const {
    // The callback and the waiting routine share this holder, which stays empty until the building
    // is there.
    auto delivery = std::make_shared<Ref<BuildingEntity>>();
    EntityFactory::Instance().InstantiateRegularTower(
        towersType, &ZonePreviewScreen::Instance()->GetTransform(), !isPreview, owner,
        [delivery](BuildingEntity& building) {
            building.IsBuildingPreview = false;
            *delivery = &building;
        });
    return delivery;
}

// The tower is turned until its angle equals the given one exactly, so `angle` must be one that it
// reaches by turns of RotateToRight, as the preview did.
void BuildingEntitySpawner::Place(BuildingEntity& tower, float angle, const GlobalizedTilePos& place) {
    EntityManager& manager = *EntityManager::Instance();
    for (LiveStatType type : {LiveStatType::DamageDone, LiveStatType::DamageOverkill}) {
        if (tower.parent) tower.parent->LiveStatsIncreaseChildrenInstanceCounter(towersType, type);
    }
    while (tower.rotationAngle != angle) tower.RotateToRight(false);
    tower.SetSaveDataID(manager.GetNewSavedEntityId());
    tower.PlaceIt(*ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(place), true, true);
    manager.AddEntity(tower);
    tower.EntityStopped();
    OnBuildingSpawned(tower);
    // Sent last, so that listeners find the tower on its tile and known to the manager.
    Signal<GameplayEvent::OnBuildingPlace>::Send(&tower);
}

}  // namespace keepfront
