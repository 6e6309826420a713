/*
 * Sets up a short road with a headquarters, a carrier for weapons and foes to fire at. The
 * constructor lays the road and fills in a default gun and foe, which tests change before handing
 * them to Place and Add. Both register what they make with the manager, and firing begins once a
 * test starts the manager's updater. Apply and CountShots then work on the placed weapon and its
 * carrier.
 */
#pragma once

#include "game/board/paths/TilePath.h"
#include "game/data/fighters/WeaponSlotData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/rules/GameEffect.h"
#include "tests/game/BoardStage.h"

namespace keepfront {

// A building that only carries weapons.
struct Mount : EntityWithWeaponSlots {
    std::string type = "Tower";
    const std::string& GetEntityType() const override { return type; }
    bool IsBuildingEntity() const override { return true; }
    // Compares selfId and not the name, because mounts share the type Tower and could not be told
    // apart by it.
    bool IsMatchFilter(const GameEffectFilters& filter) override {
        return filter.filterType == GameEffectFilterType::GameEntityName && filter.selfId == selfId;
    }
    void UpdateVisualState() override {}
    void ApplyVisualOffset() override {}
};

// Weapons beside a straight road that leads from the headquarters to the north.
struct Weapons : testing::Test {
    BoardStage stage;
    EntityManager& manager = *EntityManager::Instance();
    WeaponData gun;
    CharacterData foe;
    const float damage = Database::Get<BulletData>("Barrage_slug").areaOfEffectData.damage;  // of the gun

    Weapons() {
        stage.Place("HQ01_N", 0, 0, "N");
        stage.Place("ZoneL1_001", 0, -1, "NS");
        // Needs both pieces on the board. Add later takes the path at index 0.
        stage.FindPaths();
        stage.CreatePoolsOfShots();
        RunningGame::Get().isSwarmReady = [] { return true; };
        gun.name = "Gun";
        gun.distanceRange = {0, 3};
        gun.rateOfFire = 1;
        // Large enough that tests which don't set a magazine never wait for a reload.
        gun.magazineSize = 1000;
        gun.activationDelay = {0, 0};
        gun.targetingPriorities = {TargetingPriority::ClosestToHQ};
        gun.bulletData = "Barrage_slug";
        foe.name = "F01";
        foe.isEnemy = true;
        foe.health = 1000000;
    }

    Weapon& Place(const WeaponData& data, const GlobalizedTilePos& tile = {1, -5}, float angle = 0) {
        Mount& tower = *stage.Add<Mount>([&](Mount& made) {
            made.GetTransform().SetPosition(tile.ConvertToWorldPosition().Position);
            made.GetTransform().SetRotation(Yaw(angle));
            made.rotationAngle = angle;
        });
        // The gun exists only in this fixture, so its slot is first filled with a weapon from the
        // database and then given the gun's data below.
        tower.SetData({{.weaponData = data.name == "Gun" ? "Eminus_M4" : data.name}}, 1, 1);
        Weapon& weapon = *tower.weaponSlots[0]->weapon;
        if (data.name == "Gun") weapon.SetData(data);
        tower.PlacementRefreshed();
        manager.AddEntity(tower);
        return weapon;
    }

    // On the road, so many tiles away from the headquarters.
    CharacterEntity& Add(const CharacterData& kind, int dot) {
        // Without sideways scatter a foe's place depends on dot alone.
        CharacterEntity& made = *stage.Add<CharacterEntity>([](auto& one) { one.normalOffsetRange = 0; });
        made.SetData(kind);
        made.Initialize(PathsManager::Instance()->Paths.at(0), static_cast<float>(dot), nullptr, 0);
        manager.AddEntity(made);
        return made;
    }

    // The notation is put in quotes to be read as a text value. The returned reference is valid
    // only while somebody holds the shared effect, so don't use it once the effect has been
    // removed.
    static GameEffect& Apply(const std::string& notation, GameEntity& receiver) {
        auto data = std::make_shared<GameEffectData>();
        ReadText('"' + notation + '"', *data);
        auto effect = std::make_shared<GameEffect>(&receiver, nullptr, data);
        effect->SelfId = receiver.selfId;
        receiver.AddEffectToTheService(effect);
        return *effect;
    }

    // Adds copyCount, so a bullet that stands for several shots counts as several. The handler
    // holds a share of the counter, which therefore outlives whichever of weapon and test goes
    // first.
    static std::shared_ptr<int> CountShots(Weapon& weapon) {
        auto shots = std::make_shared<int>(0);
        weapon.OnFire.Add([shots](BulletEntity& bullet, Transform&) { *shots += bullet.copyCount; });
        return shots;
    }
};

}  // namespace keepfront
