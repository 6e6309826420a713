#include "engine/core/Time.h"
#include "framework/pool/PoolManager.h"
#include "game/board/TilePath.h"
#include "game/data/GlobalSettingsData.h"
#include "game/data/RunningGame.h"
#include "game/data/WeaponSlotData.h"
#include "game/entities/BulletEntity.h"
#include "game/entities/CharacterEntity.h"
#include "game/entities/EntityManager.h"
#include "game/entities/StraightLineWeapon.h"
#include "game/entities/WeaponSlot.h"
#include "tests/game/BoardStage.h"

namespace keepfront {
namespace {

// A building that only carries weapons.
struct Mount : EntityWithWeaponSlots {
    std::string type = "Tower";
    const std::string& GetEntityType() const override { return type; }
    bool IsBuildingEntity() const override { return true; }
    bool IsMatchFilter(const GameEffectFilters&) override { return false; }
    void UpdateVisualState() override {}
    void ApplyVisualOffset() override {}
};

// Weapons beside a straight road that leads from the headquarters to the north.
struct Weapons : testing::Test {
    BoardStage stage;
    EntityManager& manager = *EntityManager::Instance();
    WeaponData gun;
    CharacterData foe;

    Weapons() {
        stage.Place("HQ01_N", 0, 0, "N");
        stage.Place("ZoneL1_001", 0, -1, "NS");
        stage.FindPaths();
        Template::Load("scenes/GameplayScene")->Instantiate();
        stage.Frames(1);
        RunningGame::Get().isSwarmReady = [] { return true; };
        gun.name = "Gun";
        gun.distanceRange = {0, 3};
        gun.rateOfFire = 1;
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
        tower.SetData({{.weaponData = data.name == "Gun" ? "Eminus_M4" : data.name}}, 1, 1);
        Weapon& weapon = *tower.weaponSlots[0]->weapon;
        if (data.name == "Gun") weapon.SetData(data);
        tower.PlacementRefreshed();
        manager.AddEntity(tower);
        return weapon;
    }

    // On the road, so many tiles away from the headquarters.
    CharacterEntity& Add(const CharacterData& kind, int dot) {
        CharacterEntity& made = *stage.Add<CharacterEntity>([](auto& one) { one.normalOffsetRange = 0; });
        made.SetData(kind);
        made.Initialize(PathsManager::Instance()->Paths.at(0), static_cast<float>(dot), nullptr, 0);
        manager.AddEntity(made);
        return made;
    }

    static std::shared_ptr<int> CountShots(Weapon& weapon) {
        auto shots = std::make_shared<int>(0);
        weapon.OnFire.Add([shots](BulletEntity& bullet, Transform&) { *shots += bullet.copyCount; });
        return shots;
    }
};

TEST_F(Weapons, FireAsOftenWhateverTheFramesAndTheSpeed) {
    gun.magazineSize = 20;
    gun.reloadTime = 2;
    for (float rate : {0.8f, 3.0f, 12.0f}) {
        gun.rateOfFire = rate;
        std::vector<int> shots;
        for (auto [framesPerSecond, speed] : {std::pair{60, 0}, {10, 0}, {60, 2}, {144, 0}}) {
            RandomService::SetSeed(1);
            manager.SetSpeedMultiplier(speed);
            Weapon& weapon = Place(gun);
            CharacterEntity& target = Add(foe, 5);
            auto fired = CountShots(weapon);
            manager.StartTheEntityUpdater();
            auto frames =
                static_cast<int>(manager.GameTimeToRealTime(20) * static_cast<float>(framesPerSecond));
            for (int i = 0; i < frames; i++) Program::Frame(1.0f / static_cast<float>(framesPerSecond));
            manager.StopTheEntityUpdater();
            shots.push_back(*fired);
            Destroy(&weapon.parent->GetObject());
            Destroy(&target.GetObject());
            stage.Frames(1);
        }
        auto [least, most] = std::ranges::minmax(shots);
        EXPECT_LE(most - least, 1 + most / 50) << testing::PrintToString(shots) << " at " << rate;
        EXPECT_GT(least, 10);
    }
}

}  // namespace
}  // namespace keepfront
