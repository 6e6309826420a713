/*
 * Lets weapons fire at foes on the fixture's road and checks rate, reloading, reach, effects,
 * saving and range display. A typical test changes the gun, places it, adds a foe, counts shots
 * and starts the manager's updater before it lets time run. Comparisons between runs seed the
 * random service alike and destroy weapon and foe in between, because the stage stays the same
 * throughout a test. Several tests end by checking that the stage has collected no errors.
 */
#include "engine/core/Time.h"
#include "game/data/CharacterPool.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/weapons/BuildingEntitySpawner.h"
#include "game/entities/weapons/OnDemandRangeProjectorPool.h"
#include "game/entities/weapons/StraightLineWeapon.h"
#include "game/rules/RandomService.h"
#include "game/saved/WeaponSavedData.h"
#include "tests/game/WeaponStage.h"

namespace keepfront {
namespace {

TEST_F(Weapons, FireAsOftenWhateverTheFramesAndTheSpeed) {
    gun.magazineSize = 20;
    gun.reloadTime = 2;
    for (float rate : {0.8f, 3.0f, 12.0f}) {
        gun.rateOfFire = rate;
        std::vector<int> shots;
        // Pairs of frame rate and speed setting. The seed is set anew for every pair, so chance
        // can't explain a difference.
        for (auto [framesPerSecond, speed] : {std::pair{60, 0}, {10, 0}, {60, 2}, {144, 0}}) {
            RandomService::SetSeed(1);
            manager.SetSpeedMultiplier(speed);
            Weapon& weapon = Place(gun);
            CharacterEntity& target = Add(foe, 5);
            auto fired = CountShots(weapon);
            manager.StartTheEntityUpdater();
            // Covers 20 seconds of game time at any speed: at 10 frames per second and a
            // multiplier of 1 that is 200 frames, at a multiplier of 2 it is 100.
            auto frames =
                static_cast<int>(20 / manager.CurrentSpeedMultiplier() * static_cast<float>(framesPerSecond));
            for (int i = 0; i < frames; i++) Program::Frame(1.0f / static_cast<float>(framesPerSecond));
            manager.StopTheEntityUpdater();
            shots.push_back(*fired);
            Destroy(&weapon.parent->GetObject());
            Destroy(&target.GetObject());
            // Lets the destruction take effect, so the next run starts with one weapon and one
            // foe.
            stage.Frames(1);
        }
        auto [least, most] = std::ranges::minmax(shots);
        // One shot may fall on either side of the last frame; a larger gap would mean that frames
        // or speed change the rate.
        EXPECT_LE(most - least, 1) << testing::PrintToString(shots) << " at " << rate;
        // Guards against runs that agree merely because nothing fires.
        EXPECT_GT(least, 10);
    }
}

TEST_F(Weapons, ReloadAfterEachMagazine) {
    gun.rateOfFire = 10;
    gun.magazineSize = 5;
    gun.reloadTime = 10;
    Weapon& weapon = Place(gun);
    Add(foe, 5);
    std::vector<std::string> told;
    weapon.OnStartFiring.Add(
        [&](auto& targets) { told.push_back("start " + std::to_string(targets.size())); });
    weapon.OnEndFiring.Add([&] { told.push_back("end"); });
    weapon.OnReload.Add([&] { told.push_back("reload"); });
    auto shots = CountShots(weapon);
    manager.StartTheEntityUpdater();
    // Five shots at ten per second take about half a second, and the reload of 10 seconds outlasts
    // the rest of the 8.
    stage.Run(8);
    EXPECT_EQ(*shots, 5);
    EXPECT_EQ(told, (std::vector<std::string>{"start 1", "end", "reload"}));
    stage.Run(5);
    EXPECT_EQ(*shots, 10);
    // If the long frame counted in full, it would complete a reload by itself and the total below
    // would be 20 instead of 15.
    Program::Frame(1000);  // the player's computer has slept
    stage.Run(12);
    EXPECT_EQ(*shots, 15);

    // The reload goes on while the weapon is off: once enabled it fires five shots within 2
    // seconds, though a reload takes 10.
    weapon.enable = false;
    stage.Run(20);
    EXPECT_EQ(*shots, 15);
    weapon.enable = true;
    stage.Run(2);
    EXPECT_EQ(*shots, 20);
}

TEST_F(Weapons, GainNothingByAPause) {
    gun.magazineSize = 3;
    gun.reloadTime = 12;
    struct Case {
        const WeaponData& data;
        GlobalizedTilePos tile;
    };
    for (const Case& one :
         {Case{gun, {1, -5}}, Case{WeaponData::ResourceLoad("Omega_emitter_dual"), {0, -8}}}) {
        std::vector<int> shots;
        for (bool isPaused : {false, true}) {
            RandomService::SetSeed(1);
            Weapon& weapon = Place(one.data, one.tile);
            CharacterEntity& target = Add(foe, 5);
            auto fired = CountShots(weapon);
            manager.StartTheEntityUpdater();
            // Both runs fire for 20 times 2 seconds. The paused one also has a second without the
            // updater after each turn, which must not bring extra shots.
            for (int i = 0; i < 20; i++) {
                stage.Run(2);
                if (!isPaused) continue;
                manager.StopTheEntityUpdater();
                // Stopping the updater also makes the weapon let go of its target.
                EXPECT_FALSE(weapon.IsEnemyTargeted());
                stage.Run(1);
                manager.StartTheEntityUpdater();
            }
            manager.StopTheEntityUpdater();
            shots.push_back(*fired);
            Destroy(&weapon.parent->GetObject());
            Destroy(&target.GetObject());
            stage.Frames(1);
        }
        EXPECT_GT(shots[0], 6);
        EXPECT_LE(shots[1], shots[0]) << one.data.name;
        // Aiming again after a pause may cost some shots, up to about a quarter. Integer division
        // rounds the limit down: of 9 shots 27 / 4 = 6 must remain.
        EXPECT_GE(shots[1], shots[0] * 3 / 4) << one.data.name;
    }
}

TEST_F(Weapons, FireAlongALineOfOneTileForGood) {
    Weapon& weapon = Place(WeaponData::ResourceLoad("Omega_emitter"), {1, -5}, 270);
    auto& line = dynamic_cast<StraightLineWeapon&>(weapon);
    // Turned by 270 degrees beside the road, the weapon crosses it on a single tile.
    EXPECT_EQ(line.TargetsOnPath(), (std::vector<GlobalizedTilePos>{{0, -5}}));
    double begun = 0;
    int magazines = 0;
    // Notes when the weapon announces its fire. The shot must follow after startDelay, give or
    // take 0.1 seconds, each time and not just at first.
    line.OnApproach.Add([&] { begun = Time::Now(); });
    weapon.OnFire.Add([&](BulletEntity&, Transform&) {
        EXPECT_NEAR(Time::Now() - begun, line.startDelay, 0.1) << "no blank";
        magazines++;
    });
    manager.StartTheEntityUpdater();
    stage.Run(60);
    EXPECT_GE(magazines, 10);
}

TEST_F(Weapons, FireAlongALineAsFarAsTheyReachNow) {
    Weapon& weapon = Place(WeaponData::ResourceLoad("Omega_emitter"), {0, -8});
    // Asks the weapon anew at each call, so the checks see the reach as it is under the current
    // effects.
    auto tiles = [&] { return dynamic_cast<StraightLineWeapon&>(weapon).TargetsOnPath().size(); };
    const size_t usual = tiles();
    // From this tile the line runs along the road, so a shorter range leaves fewer tiles: two
    // under the effect, and the usual number once it is removed.
    GameEffect& shorter = Apply("range-6", *weapon.parent);
    EXPECT_EQ(tiles(), 2u);
    weapon.parent->RemoveEffectToTheService(shorter);
    EXPECT_EQ(tiles(), usual);
}

TEST_F(Weapons, LoseNoShotOfALineWhenTimeRunsFaster) {
    auto shots = CountShots(Place(WeaponData::ResourceLoad("Omega_emitter_dual"), {0, -8}));
    manager.StartTheEntityUpdater();
    stage.Run(120);
    // Takes the count and sets it to zero, so the second run with the same weapon starts afresh.
    int usual = std::exchange(*shots, 0);
    manager.SetSpeedMultiplier(2);
    stage.Run(120 / manager.CurrentSpeedMultiplier());
    EXPECT_GT(usual, 100);
    // The tolerance is a twentieth in whole numbers: 200 usual shots allow a difference of 10.
    EXPECT_NEAR(*shots, usual, usual / 20);
    manager.ResetSpeedMultiplier();
}

// Without a rule nobody is chosen from among several.
TEST_F(Weapons, GiveBackBulletsThatHaveNoTarget) {
    gun.targetingPriorities = {};
    gun.rateOfFire = 10;
    auto shots = CountShots(Place(gun));
    Add(foe, 5);
    Add(foe, 5);
    manager.StartTheEntityUpdater();
    stage.Run(1);
    // Counted after a second, when the objects needed for firing exist. At ten attempts per second
    // the next 5 seconds would show any bullet that isn't given back.
    int objects = World::ObjectCount();
    stage.Run(5);
    EXPECT_EQ(World::ObjectCount(), objects);
    EXPECT_EQ(*shots, 0);
}

TEST_F(Weapons, WorkAgainWhenTheirCarrierComesFromThePool) {
    PoolManager::CreatePool<CharacterEntity>(0, "characters/Ally", PoolOf("F1H01"), nullptr);
    stage.Add<EntityFactory>();
    Add(foe, 3);
    manager.StartTheEntityUpdater();
    Ref<CharacterEntity> unit, first;
    for (int life = 1; life <= 3; life++) {
        EntityFactory::Instance().InstantiateAllyCharacter("F1H01", nullptr,
                                                           [&](CharacterEntity& made) { unit = &made; });
        stage.Frames(2);
        if (life == 1) first = unit;
        // The pool must hand out the same object in every life; with a different one the later
        // rounds would not test reuse.
        ASSERT_EQ(unit.Get(), first.Get());
        // Sets the unit at 2 on the path, one step from the foe at 3, so it stops and fires.
        unit->Initialize(PathsManager::Instance()->Paths.at(0), 2, nullptr, 0);
        manager.AddEntity(*unit);
        Weapon& weapon = *unit->weaponSlots.at(0)->weapon;
        auto shots = CountShots(weapon);
        stage.Run(5);
        EXPECT_GE(*shots, 5) << "life " << life;
        EXPECT_FALSE(unit->isMoving);
        // Spoils a value on purpose. The next life fires only if the weapon is set up again when
        // its carrier leaves the pool.
        weapon.magazineSize = {};
        manager.RemoveAndDestroy(*unit);
        // The weapon can still be read here because its carrier went back to the pool instead of
        // being destroyed.
        EXPECT_FALSE(weapon.dummyBullet);
    }
    EXPECT_EQ(stage.errors, std::vector<std::string>());
}

TEST_F(Weapons, TakeEffectsForThemselvesAndForTheirBullets) {
    // Flags are read as 0 or 1, so a single float serves numbers and switches alike. The value
    // must equal with under the effect and without after its removal.
    struct Case {
        const char* effect;
        std::function<float(Weapon&)> value;
        float without, with;
    };
    // Whole numbers are cut, not rounded up: a magazine of 20 with 17% more is 23.4 and gives 23.
    for (const Case& one : std::initializer_list<Case>{
             {"rate+100%", [](Weapon& weapon) { return weapon.rateOfFire.Value(); }, 1, 2},
             {"rel+50%", [](Weapon& weapon) { return weapon.reloadTime.Value(); }, 2, 3},
             {"range+1", [](Weapon& weapon) { return weapon.GetRange().Max(); }, 3, 4},
             {"mag+17%", [](Weapon& weapon) { return weapon.magazineSize.IntValue(); }, 20, 23},
             {"SEE", [](Weapon& weapon) { return weapon.isDetection; }, 0, 1},
             {"AA", [](Weapon& weapon) { return weapon.dummyBullet->antiAircraft; }, 0, 1},
             {"dmg+100%", [](Weapon& weapon) { return weapon.dummyBullet->dummyAoe->damage.Value(); }, damage,
              2 * damage},
             {"rate+300%", [](Weapon& weapon) { return weapon.bulletsInstancesNeeded; }, 7, 20}}) {
        gun.magazineSize = 20;
        gun.reloadTime = 2;
        Weapon& weapon = Place(gun);
        GameEffect& effect = Apply(one.effect, *weapon.parent);
        EXPECT_EQ(one.value(weapon), one.with) << one.effect;
        weapon.parent->RemoveEffectToTheService(effect);
        EXPECT_EQ(one.value(weapon), one.without) << one.effect;
        // Applied once more so that the carrier is destroyed with an effect still on it, which
        // must not leave errors behind.
        Apply(one.effect, *weapon.parent);
        Destroy(&weapon.parent->GetObject());
        stage.Frames(1);
    }
    EXPECT_EQ(stage.errors, std::vector<std::string>());
}

TEST_F(Weapons, FireShotsThatCarryTheirEffects) {
    // One round and a long reload, so the shield is hit by a single shot.
    gun.magazineSize = 1;
    gun.reloadTime = 99;
    foe.shield = 100;
    Weapon& weapon = Place(gun);
    for (const char* effect : {"dmg+100%", "vsShield+50", "PIN"}) Apply(effect, *weapon.parent);
    CharacterEntity& target = Add(foe, 5);
    manager.StartTheEntityUpdater();
    stage.Run(1.5f);
    float ofTowers = GlobalSettingsData::Instance().entitiesSettings.TowersDamageModifier();
    // The effects multiply: doubled damage, half as much again against shields, then the modifier
    // for towers. With a damage of 10 and a modifier of 1 the shield would fall from 100 to 70.
    EXPECT_FLOAT_EQ(target.shield, 100 - damage * 2 * 1.5f * ofTowers);
    EXPECT_TRUE(target.isPinned);
}

TEST_F(Weapons, AreReplacedAndSwitchedByEffects) {
    Weapon& weapon = Place(WeaponData::ResourceLoad("Barrage_LMG"));
    Apply("rate+100%", *weapon.parent);
    GameEffect& replacement = Apply("weapon(Quad_Barrage_LMG)", *weapon.parent);
    EXPECT_EQ(weapon.GetEntityType(), "Quad_Barrage_LMG");
    EXPECT_EQ(weapon.dummyBullet->GetEntityType(), "Quad_Barrage_slug");
    EXPECT_EQ(weapon.rateOfFire.Value(), 24);
    weapon.parent->RemoveEffectToTheService(replacement);
    // Unlike the effects on numbers, a replacement is not undone when its effect goes.
    EXPECT_EQ(weapon.GetEntityType(), "Quad_Barrage_LMG");

    // Switched off by hand, so that the firing below is owed to the slot effect alone. Removing
    // the effect must silence the weapon, and a new one must wake it again.
    weapon.enable = false;
    auto shots = CountShots(weapon);
    Add(foe, 5);
    GameEffect& enabled = Apply("slot(0)", *weapon.parent);
    EXPECT_TRUE(weapon.enable);
    manager.StartTheEntityUpdater();
    stage.Run(2);
    // More than 20 shots in 2 seconds; the counter is emptied for the silent stretch that follows.
    EXPECT_GT(std::exchange(*shots, 0), 20);
    weapon.parent->RemoveEffectToTheService(enabled);
    stage.Run(2);
    EXPECT_EQ(*shots, 0);
    Apply("slot(0)", *weapon.parent);
    stage.Run(2);
    EXPECT_GT(*shots, 20) << "in the same wave";

    // By somebody who stays when the tower goes.
    Weapon& other = Place(gun);
    auto data = std::make_shared<GameEffectData>();
    ReadText("\"slot(0)\"", *data);
    // The effect comes from the other tower and is held by it, while SelfId points at the first
    // tower.
    auto lent = std::make_shared<GameEffect>(other.parent.Get(), nullptr, data);
    lent->SelfId = weapon.parent->selfId;
    other.parent->AddEffectToTheService(lent);
    EXPECT_TRUE(weapon.enable);
    // The receiver goes while the giver and its effect remain. The weapon reference must not be
    // used after this.
    manager.RemoveAndDestroy(*weapon.parent);
    stage.Frames(1);
}

TEST_F(Weapons, KeepWhatASecondEffectOrTheirDataSay) {
    Weapon& weapon = Place(gun);
    // Gathers four flags, one from the weapon and three from the bullet it keeps as a pattern, so
    // they can be compared at once.
    auto state = [&] {
        const BulletEntity& shot = *weapon.dummyBullet;
        return std::array{weapon.isDetection, shot.isPinnedTrigger, shot.antiAircraft, shot.isArmorBreak};
    };
    const std::array none = state(), all{true, true, true, true};
    EXPECT_THAT(none, testing::Each(false));
    std::vector<GameEffect*> first, second;
    // Gives each flag two effects. Removing the first set must leave the flags on, since the
    // second still asks for them.
    for (auto* effects : {&first, &second}) {
        for (const char* flag : {"SEE", "PIN", "AA", "AB"}) effects->push_back(&Apply(flag, *weapon.parent));
    }
    EXPECT_EQ(state(), all);
    for (GameEffect* effect : first) weapon.parent->RemoveEffectToTheService(*effect);
    EXPECT_EQ(state(), all);
    for (GameEffect* effect : second) weapon.parent->RemoveEffectToTheService(*effect);
    EXPECT_EQ(state(), none);

    gun.isDetection = true;
    weapon.SetData(gun);
    // The flag now comes from the data, so adding and removing an effect must not clear it.
    weapon.parent->RemoveEffectToTheService(Apply("SEE", *weapon.parent));
    EXPECT_TRUE(weapon.isDetection);
}

TEST_F(Weapons, AreSavedWithWhatEffectsHaveMadeOfThem) {
    Weapon& weapon = Place(gun);
    Apply("rate+100%", *weapon.parent);
    Apply("dmg+100%", *weapon.parent);
    WeaponSavedData saved = weapon.GenerateSavedData();
    // Changed after saving: the restored weapon has to take range and priorities from the new
    // data, but rate and damage from the save.
    gun.distanceRange = {0, 9};  // in the next version of the game
    gun.targetingPriorities = {TargetingPriority::MostHealth};
    Weapon& restored = Place(gun);
    restored.RestoreSavedData(saved);
    EXPECT_EQ(restored.rateOfFire.Value(), 2);
    EXPECT_EQ(restored.dummyBullet->dummyAoe->damage.Value(), 2 * damage);
    EXPECT_EQ(restored.distanceRange.Max(), 9);
    EXPECT_EQ(restored.targetingPriorities, gun.targetingPriorities);
}

TEST_F(Weapons, ShowHowFarTheyReach) {
    stage.Add<OnDemandRangeProjectorPool>(
        [](auto& pool) { pool.objectTemplate = Template::Load("effects/Range"); });
    gun.distanceRange = {1, 4};
    Weapon& weapon = Place(gun);
    auto& tower = dynamic_cast<Mount&>(*weapon.parent);
    auto shown = [] { return World::FindAll<Decal>(); };
    // Nothing appears while the slot's displayRange is off, even though the tower is asked to show
    // its ranges.
    tower.EnableWeaponsRangeDisplay(true, false);
    EXPECT_EQ(shown().size(), 0u);
    weapon.parentWeaponSlot->displayRange = true;
    tower.EnableWeaponsRangeDisplay(true, false);
    ASSERT_EQ(shown().size(), 1u);
    Decal& decal = *shown()[0];
    EXPECT_EQ(decal.size.x, 10.5f);
    // The first three numbers are the tower's tile, 1 and -5, and the far end of its range, 4.
    EXPECT_EQ(decal.OwnMaterial().GetVector("_Circle"), Vector4(1, -5, 4, 0));

    // Lines and entry points are shown tile by tile, and a line from the building on.
    Weapon& beam = Place(WeaponData::ResourceLoad("Omega_emitter"), {2, -5}, 270);
    dynamic_cast<Mount&>(*beam.parent).EnableWeaponsRangeDisplay(true, true);
    ASSERT_EQ(shown().size(), 2u);
    // From 2, -5 the line covers the tile next to the building and then the road, hence two tiles,
    // the first being 1, -5.
    EXPECT_EQ(shown()[1]->OwnMaterial().GetInt("_TileCount"), 2);
    EXPECT_EQ(shown()[1]->OwnMaterial().GetVectors("_Tiles")[0], Vector4(1, -5, 0, 0));

    // A weapon that is off shows no range, so the remaining decal belongs to the beam.
    weapon.enable = false;
    tower.EnableWeaponsRangeDisplay(true, true);
    EXPECT_EQ(shown().size(), 1u);
    // A preview shows its range even though the weapon is still off.
    weapon.parentWeaponSlot->isPreview = true;
    tower.EnableWeaponsRangeDisplay(true, true);
    EXPECT_EQ(shown()[0], &decal) << "it comes from the pool again";
    tower.ReleaseAllPreviewWeaponRangeDisplay();
    EXPECT_EQ(shown().size(), 1u);
}

TEST_F(Weapons, KnowWhetherFoesComeIntoTheirReach) {
    auto isOutOfReach = [](Weapon& weapon) { return dynamic_cast<Mount&>(*weapon.parent).IsOutOfReach(); };
    Weapon& weapon = Place(gun);
    EXPECT_FALSE(isOutOfReach(weapon));
    // The road is a whole tile away, so a range of half a tile reaches none of it.
    weapon.distanceRange = {0, 0.5f};
    EXPECT_TRUE(isOutOfReach(weapon));
    weapon.enable = false;
    EXPECT_FALSE(isOutOfReach(weapon)) << "who doesn't fire needs no path";

    Weapon& beam = Place(WeaponData::ResourceLoad("Omega_emitter"), {1, -5}, 270);
    EXPECT_FALSE(isOutOfReach(beam));
    // Another quarter turn makes the line run beside the road instead of across it.
    dynamic_cast<Mount&>(*beam.parent).RotateToRight(false);
    EXPECT_TRUE(isOutOfReach(beam)) << "it fires past the road";
}

// Every weapon of the game finds something to fire at beside a road full of foes.
TEST_F(Weapons, AllFire) {
    // Armoured and airborne at once, so that weapons made for either kind find a target.
    foe.isArmor = foe.isAirCraft = true;
    // Almost standing still, the same seven foes stay spread along the road for weapon after
    // weapon.
    foe.speed = 0.001f;
    for (int dot = 1; dot <= 7; dot++) Add(foe, dot);
    for (const WeaponData* data : Database::All<WeaponData>()) {
        Weapon& weapon = Place(*data, {1, -5}, 270);
        // Removed before the updater starts, so the spawner does nothing during the test and the
        // shots must come from the weapon itself.
        if (auto* spawner = weapon.Get<BuildingEntitySpawner>()) DestroyNow(spawner);
        EXPECT_TRUE(weapon.ReachesPath()) << data->name;
        auto shots = CountShots(weapon);
        manager.StartTheEntityUpdater();
        // Waits up to 10 seconds in steps of a half and stops at the first shot, which leaves slow
        // weapons time without delaying the quick ones.
        for (int i = 0; i < 20 && *shots == 0; i++) stage.Run(0.5f);
        manager.StopTheEntityUpdater();
        EXPECT_GT(*shots, 0) << data->name;
        Destroy(&weapon.parent->GetObject());
        stage.Frames(1);
    }
    EXPECT_EQ(stage.errors, std::vector<std::string>());
}

}  // namespace
}  // namespace keepfront
