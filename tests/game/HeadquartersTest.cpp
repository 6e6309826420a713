/*
 * Tests the headquarters under attack: how its armour grows as its health falls, what a foe's
 * strike costs it, which deaths count as kills, how losses in a wave change the tension, and which
 * path its allies take. The tests share the Buildings fixture, whose Place puts up a building and
 * whose stage adds the foes. Rules come from the global settings, which several tests overwrite,
 * so the expected numbers depend on what was set just before.
 */
#include "framework/triggers/ContextTriggerData.h"
#include "game/board/paths/TilePath.h"
#include "game/data/CharacterPool.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/units/EffectSpawnerEntity.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/flow/Breakthroughs.h"
#include "game/flow/GameRoundService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffectsService.h"
#include "game/saved/ProgressSaveData.h"
#include "tests/game/BuildingStage.h"

namespace keepfront {
namespace {

TEST_F(Buildings, TheHeadquartersHardensAsItFalls) {
    GeneralSettingsData& settings = GlobalSettingsData::Instance().generalSettings;
    // A full copy, taken before anything changes and written back at the end, because settings
    // refers to the global object itself.
    GeneralSettingsData authored = settings;
    settings.hqArmorBoostRange = {20, 50};
    settings.hqArmorBoostValue = 30;
    auto& hq = dynamic_cast<HQEntity&>(Place("HQ01", {0, 0}));
    // Below the range the boost is the full 30. Inside it, it falls evenly: 21 at 35 percent lies
    // midway between 30 and the 12 that are left at 50. Just above the range it drops from 12 to
    // nothing instead of fading out.
    for (auto [percent, boost] : {std::pair{10.0f, 30.0f}, {35, 21}, {50, 12}, {51, 0}}) {
        hq.hp = hq.MaxHp() * percent / 100;
        hq.armor = 0;
        EXPECT_NEAR(hq.GetProcessedArmor(), boost, 1e-3f) << percent;
        // Armour alone stops at 90 here, and a tenth of the boost is added on top: 93, 92.1, 91.2
        // and 90 for the four cases.
        hq.armor = 100;
        EXPECT_NEAR(hq.GetProcessedArmor(), 90 + boost / 10, 1e-3f) << "also beyond the strongest armour";
    }
    settings = authored;
}

// Also by a giant who has more health than it, and never so hard that one blow decides.
TEST_F(Buildings, TheHeadquartersIsStruckOnceByEachFoe) {
    auto& hq = dynamic_cast<HQEntity&>(Place("HQ01", {0, 0}));
    hq.armor = 70;
    std::vector<float> blows;
    hq.OnDamageEvent.Add([&](BuildingEntity&, float damage, GameEntity*) { blows.push_back(damage); });
    CharacterData giant;
    giant.name = "F10";
    giant.isEnemy = giant.isArmor = true;
    giant.health = 3000;
    giant.shield = 400;
    // Gives him two others to release at his death, so that the event below would have something
    // to report.
    giant.characterEffects = {{.characterType = "F03", .population = 2}};
    CharacterEntity& foe = *stage.Add<CharacterEntity>();
    foe.SetData(giant);
    bool fallsApart = false;
    foe.OnSpawnCharactersEvent.Add([&](auto&) { fallsApart = true; });
    // Contact lasts several frames. If the first blow did not kill him, he would strike again and
    // blows would hold more than one entry.
    for (int frame = 0; frame < 3; frame++) {
        foe.PreUpdate();
        if (!foe.IsDead) foe.CollisionWith(hq);
    }
    EXPECT_TRUE(foe.IsDead);
    EXPECT_FALSE(fallsApart) << "each part would strike, too";
    // Stops the test here if there is no blow, since the lines below read the first and the last
    // one.
    ASSERT_EQ(blows.size(), 1u);
    // His 3000 health is cut to the strongest blow allowed, and armour of 70 lets 30 percent of
    // that through.
    EXPECT_FLOAT_EQ(blows[0], 0.3f * GlobalSettingsData::Instance().entitiesSettings.strongestBlow);
    EXPECT_EQ(hq.liveStats->DamageDone.valueThisWave, 3000) << "of his health, and not of his shield";

    // Old Ones who come together strike as hard as one who comes alone.
    for (const EnemySwarmData& swarm : GlobalSettingsData::Instance().ThreatLevels().back().enemySwarms) {
        foe.SetFigures(CharacterData::ResourceLoadEnemy(swarm.characterId));
        // Every swarm meets an unhurt headquarters, so the blows before cannot influence the
        // result.
        hq.hp = hq.MaxHp();
        hq.ApplyDamageOnHealth(3000, &foe, 1, true);
        // One member of a swarm of four, for example, may do only a quarter of the limit for Old
        // Ones, after the same armour of 70.
        EXPECT_FLOAT_EQ(blows.back() * static_cast<float>(swarm.population),
                        0.3f * GlobalSettingsData::Instance().entitiesSettings.strongestBlowOfOldOnes)
            << swarm.characterId;
    }
}

TEST_F(Buildings, TheHeadquartersDestroysWhomItsGunHits_AndNotWhoReachesIt) {
    BuildingEntity& hq = Place("HQ01", {0, 0});
    std::unique_ptr<ContextTriggerData> goal;
    ReadText(R"({"DeadUnitCount": {"characterType": "F11", "target": 9}})", goal);
    goal->Initialize();
    // The gun's own bullet is named as the source of the damage, which is how the death is
    // credited to the headquarters.
    GameEntity* shot = hq.weaponSlots.at(0)->weapon->dummyBullet.Get();
    // The one who reaches the building comes first and must leave the count at 0; the shot then
    // raises it to 1. In the other order the 1 would still be there at the second check.
    for (bool isShot : {false, true}) {
        CharacterEntity& popper = *stage.Add<EffectSpawnerEntity>();
        popper.SetData(CharacterData::ResourceLoadEnemy("F11"));
        isShot ? popper.ApplyDamage(1e6f, shot, 1, false) : popper.CollisionWith(hq);
        EXPECT_TRUE(popper.IsDead);
        EXPECT_EQ(goal->CurrentValue(), isShot);
    }
}

// Who lets a Crawler in on purpose gains nothing.
TEST_F(Buildings, TheHeadquartersMakesTheSwarmBoldUntilAWaveHurtsIt) {
    GlobalSettingsData::Instance().difficultyLevel = 1;
    GeneralSettingsData& rules = GlobalSettingsData::Instance().generalSettings;
    rules.tensionMaximum = 2;
    GameRoundService& round = Services::GameRoundService();
    BuildingEntity& hq = Place("HQ01", {0, 0});
    round.SetHQ(hq);
    CharacterEntity& foe = *stage.Add<CharacterEntity>();
    foe.SetData(CharacterData::ResourceLoadEnemy("F01"));
    // Losses are multiples of calmingLoss. Unhurt waves raise the tension to 1 and 2, where the
    // maximum holds it. A loss of 0.9 does not lower it, 1.1 takes one step down, and 30 also
    // takes just one step, from 1 to 0, where it stays.
    for (auto [lost, tension] :
         {std::pair{0.0f, 1}, {0, 2}, {0, 2}, {0.9f, 2}, {1.1f, 1}, {30, 0}, {1.1f, 0}}) {
        Breakthroughs::BeginWave();
        hq.hp = hq.MaxHp();
        // calmingLoss is a percentage of the maximum health, hence the division by 100. The blow
        // has to fall between BeginWave and EndWave to belong to this wave.
        if (lost > 0) hq.ApplyDamage(hq.MaxHp() * lost * rules.calmingLoss / 100, &foe, 1, false);
        round.EndWave();
        EXPECT_EQ(round.hqTension, tension) << lost;
        EXPECT_EQ(Services::ProgressDataService().ProgressSaveData().HqTension, tension);
    }
}

TEST_F(Buildings, TheHeadquartersSendsAlliesDownTheBusiestPath) {
    stage.CreatePoolsOfShots();
    PoolManager::CreatePool<CharacterEntity>(0, "characters/Ally", PoolOf("F1T_ProtectorM2_Grenadier"),
                                             nullptr);
    // Three of this currency become the three allies counted at the end.
    Services::CurrenciesService().Set(CurrencyType::Grenadier, 3);
    Place("HQ01", {0, 0});

    std::shared_ptr<TilePath> paths[2];
    CharacterData foe;
    foe.name = "F01";
    foe.isEnemy = true;
    // Almost standing still, the foes stay on their paths for the whole test.
    foe.speed = 0.001f;
    // Path 0 gets one foe of 150000 health and path 1 gets two of 100000. The strongest single foe
    // is thus on path 0, while path 1 leads in number and in total health. The second 1 reuses the
    // path made by the first.
    for (int32_t i : {0, 1, 1}) {
        if (!paths[i]) {
            paths[i] = std::make_shared<TilePath>();
            for (int32_t y = 0; y < 12; y++) paths[i]->Tiles.push_back({.Pos = {0, i == 0 ? y : -y}});
        }
        foe.health = i == 0 ? 150000 : 100000;
        CharacterEntity& made = *stage.Add<CharacterEntity>();
        made.SetData(foe);
        made.Initialize(paths[i], 10, nullptr, 0);
        manager.AddEntity(made);
    }
    MessageRelay::Dispatch(GameplayEvent::WaveBegin);
    manager.StartTheEntityUpdater();
    // The checks fall 1.8, 2.2 and 3.2 seconds after the start: nobody yet, then two allies, then
    // all three. The argument false leaves out the foes, who are there from the beginning.
    stage.Run(1.8f);
    EXPECT_EQ(manager.GetAllCharactersEntity(false).size(), 0u);
    stage.Run(0.4f);
    EXPECT_EQ(manager.GetAllCharactersEntity(false).size(), 2u);
    stage.Run(1);
    std::vector<CharacterEntity*> allies = manager.GetAllCharactersEntity(false);
    EXPECT_EQ(allies.size(), 3u);
    for (CharacterEntity* ally : allies) {
        EXPECT_EQ(ally->path, paths[1]);
        // Path 1 runs towards negative y on the board, which is negative z in the world.
        EXPECT_LT(ally->GetTransform().Position().z, -1.6f) << "it begins outside the walls";
    }
}

// -- dropped towers --------------------------------------------------------------------------

}  // namespace
}  // namespace keepfront
