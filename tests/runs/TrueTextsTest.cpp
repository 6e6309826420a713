/*
 * Compares what tooltips and panels say about towers, foes and doctrines with what the running
 * game does. The tests share the RichBoard fixture: they build towers, buy upgrades or own skills,
 * then look for the expected figure in the wording, or measure health, areas, ranges and hits on
 * live entities. Measurements that need moving or shooting entities start the entity updater.
 * Where one test measures several fights in turn, it stops the updater and purges the foes in
 * between.
 */
#include "engine/Program.h"
#include "game/Services.h"
#include "game/data/effects/EffectTexts.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/ids/EnemyCharactersType.h"
#include "game/data/ids/TowersType.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/units/Toughness.h"
#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/BuildingEntitySpawner.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/TargetSearch.h"
#include "game/flow/GameRoundService.h"
#include "game/rules/GameEffectsService.h"
#include "tests/runs/RichBoard.h"
#include "ui/parts/tooltips/PropertyTexts.h"
#include "ui/parts/tooltips/TodaysTexts.h"
#include "ui/toolkit/Formatted.h"

namespace keepfront {
namespace {

struct TrueTexts : RichBoard {
    TrueTexts() : RichBoard("F3H05") {}
};

// The panel, the box of the weapon and the offer for a better one agree with the shots.
TEST_F(TrueTexts, TellTheFiguresOfToday) {
    BuildingEntity& mortar = Build("CB04");
    auto says = [](const std::string& text, int32_t foes) {
        EXPECT_THAT(text, testing::HasSubstr(fmt::format("up to {} foes", foes)));
    };
    // The figures in force are read from the weapon's dummy bullet and its area, not from the
    // building's data.
    auto hits = [&] { return mortar.weaponSlots[0]->weapon->dummyBullet->dummyAoe->maxTarget; };
    says(TodaysTexts::Introduction(mortar), 4);
    mortar.BuyUpgrade(0, 0);
    mortar.BuyUpgrade(1, 0);
    says(TodaysTexts::Introduction(mortar), 7);
    // This text is about the kind, so the two upgrades of this one mortar don't count: 4, not 7.
    // The doctrine below is for all of them and moves it to 5.
    says(TodaysTexts::Of(*mortar.data), 4);
    Own("D2_05");
    says(TodaysTexts::Of(*mortar.data), 5);
    // Given the mortar itself, the offer counts the upgrades it has and the doctrine, and names
    // the figure reached after buying. So 10 is promised before the purchase and must be found on
    // the bullet after it.
    says(TodaysTexts::Of(*mortar.Option(2, 0), mortar), 10);
    mortar.BuyUpgrade(2, 0);
    stage.Frames(3);
    EXPECT_EQ(hits(), 10);
    const Weapon& weapon = *mortar.weaponSlots[0]->weapon;
    says(TodaysTexts::Of(*weapon.weaponData, &weapon), 10);
    says(TodaysTexts::Introduction(mortar), 10);
}

// What lets all towers hit one foe more means those that hit several.
TEST_F(TrueTexts, NameTheNeighboursOnceTheyAreHit) {
    // Worded before any skill is owned, as the measure for all comparisons below.
    const std::string alone = TodaysTexts::Of(*Database::Find<BuildingData>("CB03"));
    BuildingEntity& gun = Build("CB03");
    Own("D2_05");
    // The doctrine is owned, but this gun still hits a single foe, so its text must not change.
    // Only the skill owned next makes a difference.
    EXPECT_EQ(TodaysTexts::Introduction(gun), alone);
    EXPECT_EQ(TodaysTexts::Of(*gun.data), alone);
    Own("TBCB03D7");
    EXPECT_NE(TodaysTexts::Introduction(gun), alone);
    EXPECT_EQ(TodaysTexts::Of(*gun.data), TodaysTexts::Introduction(gun));
}

// "Hurts shields 3 times as much." "A pinned foe walks 50% slower …"
TEST_F(TrueTexts, ExplainAKeywordWithTodaysFigures) {
    auto ofWeapon = [](const BuildingEntity& tower) {
        const Weapon& weapon = *tower.weaponSlots[0]->weapon;
        // The dummy bullet goes along with the data, so that the properties are worded with the
        // figures of this tower and not with those of its kind.
        return fmt::to_string(
            fmt::join(PropertyTexts::GetWeaponProperties(*weapon.weaponData, weapon.dummyBullet), " "));
    };
    using testing::HasSubstr;
    BuildingEntity &coil = Build("CB06"), &horn = Build("CB11");
    EXPECT_THAT(ofWeapon(coil), HasSubstr("shields 3 times"));
    EXPECT_THAT(ofWeapon(horn), HasSubstr("50% slower for 1.5 seconds"));
    coil.BuyUpgrade(2, 0);
    horn.BuyUpgrade(1, 0);
    EXPECT_THAT(ofWeapon(coil), HasSubstr("shields 4 times"));
    EXPECT_THAT(TodaysTexts::Introduction(coil), HasSubstr("4 times"));
    EXPECT_THAT(ofWeapon(horn), HasSubstr("70% slower"));

    const std::string air = "UI.Property_Air_Description";
    auto antiAir = [&] { return TodaysTexts::Of(*coil.Option(1, 1), coil); };
    EXPECT_THAT(TodaysTexts::About(nullptr, Texts::Find(air)), HasSubstr("only 50%"));
    EXPECT_THAT(antiAir(), HasSubstr("2.5 times"));
    Own("D2_29");
    EXPECT_THAT(TodaysTexts::About(nullptr, Texts::Find(air)), HasSubstr("only 70%"));
    // The offer is a multiple of today's figure. At first 2.5 times 50% makes 125%. Once the
    // doctrine has raised the 50% to 70%, the same 125% is only 125 / 70 = 1.79 times as much.
    EXPECT_THAT(antiAir(), HasSubstr("1.79 times"));
}

TEST_F(TrueTexts, LetNobodyLandWhoDigs) {
    // All properties are joined into one text, so a single search shows that one is named and the
    // other is not.
    const std::string digger = fmt::to_string(
        fmt::join(PropertyTexts::GetCharacterProperties(CharacterData::ResourceLoadEnemy("F16")), "\n"));
    EXPECT_THAT(digger, testing::HasSubstr(PropertyTexts::GetPropertyText("Tunneler")));
    EXPECT_THAT(digger, testing::Not(testing::HasSubstr(PropertyTexts::GetPropertyText("AirAssault"))));
}

// Also those of a foe whom nobody has met yet.
TEST_F(TrueTexts, TellHowMuchSomebodyHasToLose) {
    for (const char* doctrine : {"D2_27", "D3_20", "ND06", "D1_31"}) Own(doctrine);
    Services::GameRoundService().roundIndex = 20;
    Services::GameRoundService().hqTension = 7;
    // Round and tension were written straight into the service, so the effects that scale are
    // brought up to date by hand.
    Services::GameEffectsService().UpdateAllScaleEffect();
    // A copy, because four more ids are added to it.
    std::vector<std::string> all = EnemyCharactersType::Keys;
    all.insert(all.end(), {"F1T_ProtectorM2_Grenadier", "F1O01_Chaplain", "F2V_Tank", "F2H01"});
    for (const std::string& id : all) {
        const CharacterData& kind = CharacterData::ResourceLoadEnemy(id);
        // Worked out before the foe is sent, from its data alone.
        const Toughness told = Toughness::Of(kind);
        Send(id, paths.front(), 9);
        stage.Frames(9);
        // With exactly one character on the board, the first in the map is the one just sent. The
        // purge at the end of the loop keeps this true for the next id.
        ASSERT_EQ(manager.Characters().size(), 1u) << id;
        const CharacterEntity& came = *(*manager.Characters().begin()).second;
        EXPECT_NEAR(came.MaxHp(), told.health, 0.1f) << id;
        EXPECT_NEAR(came.maxShield, told.shield, 0.1f) << id;
        manager.PurgeRoundEntities();
    }
    const CharacterData& hulk = CharacterData::ResourceLoadEnemy("F07");
    EXPECT_THAT(TodaysTexts::Of(hulk),
                testing::HasSubstr(FormattedNumber(std::round(Toughness::Of(hulk).health)) + " health"));
}

// "Big foes have 22% less health", also those of a swarm that nobody has hurt for long.
TEST_F(TrueTexts, TakeAsMuchFromBoldFoesAsFromOthers) {
    // Sets the tension on each call and works out the health afresh, so the calls may come in any
    // order.
    auto healthAt = [](int32_t boldness) {
        Services::GameRoundService().hqTension = boldness;
        return Toughness::Of(CharacterData::ResourceLoadEnemy("F22")).health;
    };
    const int32_t boldest = GlobalSettingsData::Instance().generalSettings.tensionMaximum;
    // Both are taken before the doctrine is owned; they are the divisors below.
    const float tame = healthAt(0), bold = healthAt(boldest);
    // If boldness hardly mattered, the two comparisons at the end would test the same thing twice.
    EXPECT_GT(bold, 2 * tame);
    Own("D2_28");
    // The value is a negative percentage: -22 gives 1 - 0.22 = 0.78.
    const float left = 1 + SkillData::ResourceLoad("D2_28").effects[0]->MathEffect()->value / 100;
    EXPECT_LT(left, 1);
    EXPECT_NEAR(healthAt(0) / tame, left, 1e-4f);
    // The loss must multiply the whole health. If boldness added 150% and the two were summed,
    // 2.28 / 2.5 would leave 91% where 78% is promised.
    EXPECT_NEAR(healthAt(boldest) / bold, left, 1e-4f);
}

// "You get 33 more Supply each round." "Loses 75% less health …"
TEST_F(TrueTexts, TellWhatABuildingHasGrownTo) {
    const GeneralSettingsData& settings = GlobalSettingsData::Instance().generalSettings;
    auto income = [&](float amount) {
        // Expected incomes pass through the settings' own conversion, so the test doesn't repeat
        // that rule.
        return settings.GetProductionByDistincPath(CurrencyType::Supply, amount, {});
    };
    auto says = [](const std::string& text, float figure) {
        // The figure needs a character other than a digit on either side, so 5 is not found in 15
        // or 50. Only the start of the text may stand in for the one before; at the very end of a
        // text a figure doesn't count.
        EXPECT_THAT(text, testing::ContainsRegex(fmt::format("(^|[^0-9]){:.0f}[^0-9]", figure)));
    };
    BuildingEntity& depot = Build("SB06");
    says(TodaysTexts::Power(depot), income(10));
    float grown = income(10);
    for (int32_t level : {0, 1, 2}) {
        const auto& effects = Database::Find<BuildingData>("SB06")->upgrades[level].upgradeA->effects;
        // Adds what the first number of each upgrade is worth, converted one by one, as the depot
        // buys them. The sum is compared once, after the third.
        grown += income(effects[0]->mathEffects[0].value);
        depot.BuyUpgrade(level, 0);
    }
    says(TodaysTexts::Power(depot), grown);
    // The first depot has taken choice 0 on level 2, so choice 1 is tried on another.
    BuildingEntity& other = Build("SB06");
    other.BuyUpgrade(2, 1);
    EXPECT_THAT(TodaysTexts::Power(other), testing::HasSubstr("every 3 rounds"));

    BuildingEntity& hq = *manager.GetHQEntity();
    says(TodaysTexts::Power(hq), 70);
    const std::string& doctrine = SkillData::ResourceLoad("D2_14").skillDescriptionLocString.Text();
    // Keeps the wording from before the doctrine is owned, to compare it with what doctrine holds
    // afterwards.
    const std::string offer = doctrine;
    Own("D2_14");
    says(TodaysTexts::Power(hq), 74);
    EXPECT_EQ(doctrine, offer) << "what it does, not what another one would do";
    hq.hp = hq.MaxHp() / 2;
    // At half health half of the boost counts, and it works on what the armour of 74 still lets
    // through, which is 26. With a boost of 100 that would be 26 * 100 / 200 = 13, so 87.
    says(TodaysTexts::Power(hq), std::round(74 + 26 * settings.hqArmorBoostValue / 200));

    const BuildingEntity& anchor = Build("CB20");
    const float reach = anchor.weaponSlots[0]->weapon->GetRange().Max();
    says(TodaysTexts::Introduction(anchor), reach);
    says(TodaysTexts::Of(*anchor.data), reach);

    BuildingEntity& chatterbox = Build("CB02");
    says(TodaysTexts::Introduction(chatterbox), 5);
    for (bool isBought : {false, true}) {
        // The wording is the same before and after the purchase: an upgrade that is already bought
        // must not be counted a second time in its own offer.
        EXPECT_EQ(TodaysTexts::Of(*chatterbox.Option(1, 0), chatterbox), "8 small shots a second.");
        if (!isBought) chatterbox.BuyUpgrade(1, 0);
    }
    chatterbox.BuyUpgrade(2, 0);
    stage.Frames(3);
    says(TodaysTexts::Introduction(chatterbox), 17);  // both pairs of barrels count
}

// "The HQ loses 17% less health to foes that reach it": nothing goes beyond the strongest armour.
TEST_F(TrueTexts, OfferAnotherPlateForWhatItAddsToThoseOfTheHeadquarters) {
    const EntitiesSettingsData& rules = GlobalSettingsData::Instance().entitiesSettings;
    // The share of a hit, in percent, that still gets through the armour that counts.
    auto loss = [&] { return 100 - rules.ArmorThatCounts(manager.GetHQEntity()->armor); };
    // The order matters and the repetitions are meant: each skill comes on top of those before it,
    // so the same one has to offer a different figure each time.
    for (const char* id : {"D2_14", "D1_12", "D2_14", "D1_12", "F2H03S02", "D1_12"}) {
        // Read before the skill is owned, because the offer is about the next plate.
        const std::string offer =
            Texts::Find(EffectTexts::OfferKey(SkillData::ResourceLoad(id).skillDescriptionLocString.key));
        const float before = loss();
        Own(id);
        // What is offered is the relative saving: if 40% got through and now 30% does, that is 100
        // - 100 * 30 / 40 = 25% less. The space in front keeps 5% from being found in 15%.
        EXPECT_THAT(offer, testing::HasSubstr(fmt::format(" {:.0f}%", 100 - 100 * loss() / before))) << id;
    }
}

// "Towers that hurt several foes" are those that have an area, or get one of their own. And what a tower has
// from its place is none of the troops' business.
TEST_F(TrueTexts, MeanWhomTheyName) {
    // Takes whatever has weapon slots, so towers and troops are measured in the same way.
    auto areaOf = [](const EntityWithWeaponSlots& one) -> AreaOfEffect& {
        return *one.weaponSlots[0]->weapon->dummyBullet->dummyAoe;
    };
    BuildingEntity &gun = Build("CB01"), &chatterbox = Build("CB02"), &mortar = Build("CB04");
    Send("F1T_ProtectorM2_Grenadier", paths.front(), 2);
    stage.Frames(5);
    const std::vector<CharacterEntity*> troops =
        manager.GetAllCharactersEntity(false, "F1T_ProtectorM2_Grenadier");
    ASSERT_EQ(troops.size(), 1u);

    const float wide = areaOf(mortar).Radius();
    Own("D2_06");
    // A radius of 0 means no area. The doctrine must leave it at 0 for the gun and the troops, and
    // add 0.5 only for the mortar, which has one.
    EXPECT_EQ(areaOf(gun).Radius(), 0);
    EXPECT_EQ(areaOf(mortar).Radius(), wide + 0.5f);
    EXPECT_EQ(areaOf(*troops[0]).Radius(), 0);
    // The chatterbox gets an area of its own only now, after the doctrine.
    Own("TBCB02D7");
    EXPECT_EQ(areaOf(chatterbox).Radius(), 1.5f);

    const float damage = areaOf(*troops[0]).damage.Value();
    for (const char* ofPlace : {"D3_24", "D3_25", "D3_26"}) Own(ofPlace);
    EXPECT_EQ(areaOf(*troops[0]).damage.Value(), damage);
    Own("D2_02");
    // Shows that the troops' damage can change at all, so that the equality above means something.
    EXPECT_GT(areaOf(*troops[0]).damage.Value(), damage) << "towers and troops";
}

// "Towers deal 9 % more damage": with shots, with mines, and by those whom they send out.
TEST_F(TrueTexts, MeanWhateverATowerDoes) {
    // The game is told that a wave is in progress, though none has been sent.
    RunningGame::Get().isWaveInProgress = [] { return true; };
    auto hardestHit = [&](BuildingEntity& tower) {
        manager.StartTheEntityUpdater();
        size_t sent = 0;
        for (auto& path : paths) {
            // Foes stand along the whole of each path, so that a tower finds targets wherever it
            // was placed.
            for (size_t dot = 1; dot <= path->Tiles.size(); dot++, sent++) Send("F07", path, dot);
        }
        // Everybody must be there before the listeners are added, or late arrivals would be hit
        // unnoticed.
        player.WaitUntil([&] { return manager.EnemyCharacters().size() == sent; });
        float hardest = 0;
        for (CharacterEntity* one : manager.EnemyCharacters()) {
            // So much health that no hit is cut down to what was left.
            one->hp = 1e6f;
            auto note = [&](CharacterEntity&, GameEntity* source, float damage) {
                // Mines and teams are entities of their own. Following the source up to its
                // original root leads back to the tower that sent them.
                if (source && &source->GetOriginalRootParent() == &tower) hardest = std::max(hardest, damage);
            };
            one->OnDamage.Add(note);
            one->OnCollisionDamage.Add(note);
        }
        // Ends after the first second in which something was hit, or after 30 without a hit, which
        // then gives 0.
        for (int second = 0; second < 30 && hardest == 0; second++) stage.Run(1);
        manager.StopTheEntityUpdater();
        // The listeners refer to hardest and tower, so the foes that carry them must be gone
        // before this call returns.
        manager.PurgeRoundEntities();
        return hardest;
    };
    std::map<std::string, float> before;
    for (const std::string& id : TowersType::Keys) {
        // A Ref, because the tower may vanish during the measurement; hence the test before it is
        // removed.
        Ref<BuildingEntity> tower = &Build(id);
        if (!tower->weaponSlots.empty()) before[id] = hardestHit(*tower);
        if (tower) manager.RemoveAndDestroy(*tower);  // teams have gone with the wave
    }
    Own("D2_02");
    for (auto& [id, damage] : before) {
        Ref<BuildingEntity> tower = &Build(id);
        EXPECT_NEAR(hardestHit(*tower), damage * 1.09f, 0.01f) << id;
        // A tower that never hit would pass the line above, since 0 * 1.09 is 0 too.
        EXPECT_GT(damage, 0) << id;
        if (tower) manager.RemoveAndDestroy(*tower);
    }
    // "Neighbours can't make the mines stronger."
    BuildingEntity& minelayer = Build("CB09");
    // Surrounded by neighbours, the minelayer must reach the same figure as alone: the doctrine's
    // 9% and nothing more.
    PlaceRound(minelayer.GetFootprint(), "SB04");
    EXPECT_NEAR(hardestHit(minelayer), before["CB09"] * 1.09f, 0.01f);
}

// "Fires at {entries} entry points at once."
TEST_F(TrueTexts, FireAtAllEntryPointsAlike) {
    BuildingEntity& silo = Build("CB14");
    for (int32_t level : {0, 1, 2}) silo.BuyUpgrade(level, 0);
    stage.Frames(3);
    std::map<int32_t, int> shots;
    silo.weaponSlots[0]->weapon->OnFire.Add([&](BulletEntity& bullet, Transform&) {
        const Vector3& aim = bullet.targetTransform->GetTargetRootTransform()->Position();
        // Counted by the tile aimed at. One bullet can stand for several shots, so its copies are
        // added and not the calls.
        shots[GlobalizedTilePos::ConvertFromWorldPos(aim).Key()] += bullet.copyCount;
    });
    manager.StartTheEntityUpdater();
    // Paths are counted from the headquarters outwards, so the high dots lie near the entry.
    for (auto& path : paths) Send("F07", path, path->Tiles.size() - 1);
    stage.Frames(3);
    for (CharacterEntity* one : manager.EnemyCharacters()) {
        one->hp = 1e6f;
        // Foes that stand still keep their tile, and with it their key in the map.
        one->getVelocity = [](double, float) { return 0.0f; };
    }
    stage.Run(120);
    manager.StopTheEntityUpdater();
    EXPECT_EQ(shots.size(), 3u);
    // All counts are held against the first one. Up to 5 shots of difference are allowed, as the
    // time may end in the middle of a salvo.
    for (auto& [entry, count] : shots) EXPECT_NEAR(count, shots.begin()->second, 5) << entry;
}

// Height widens the circle in which the player sees them.
TEST_F(TrueTexts, LayMinesInTheirWholeCircle) {
    BuildingEntity& minelayer = Make("CB09");
    // Only a tile higher than 2 will do, since on low ground the two ranges compared below might
    // be the same.
    Place(minelayer, PlaceFor(minelayer, [](const TileBasement& one) { return one.TileHeight() > 2; }));
    Weapon& launcher = *minelayer.weaponSlots[0]->weapon;
    WeaponInstance aim(launcher, {}, 0);
    float farthest = 0;
    for (TileBasement* tile : TargetSearch(launcher, aim).FreeTiles(true)) {
        const GlobalizedTilePos way = tile->globalizedTilePos - launcher.myTilePos;
        farthest = std::max(farthest, static_cast<float>(std::hypot(way.X, way.Y)));
    }
    // More than a tile beyond the flat range shows that the height counts when places are
    // searched; the next line keeps them inside the circle that is in force.
    EXPECT_GT(farthest, launcher.distanceRange.Max() + 1);
    EXPECT_LE(farthest, launcher.GetRange().Max());
}

// Two helipads may aim at the same tile. The second team lands beside the first.
TEST_F(TrueTexts, SendATeamWheneverTheySaySo) {
    BuildingEntity& helipad = Build("F301");
    manager.StartTheEntityUpdater();
    Weapon& launcher = *helipad.weaponSlots[0]->weapon;
    WeaponInstance aim(launcher, {}, 0);
    std::vector<TileBasement*> places = TargetSearch(launcher, aim).FreeTiles(false);
    // The second team needs a tile of its own, and some must be left over to count.
    ASSERT_GT(places.size(), 2u);
    // Both teams are sent to the very same tile.
    launcher.dummyBullet->targetTransform.emplace(places[0]->Transform());
    for (int i = 0; i < 2; i++)
        launcher.Get<BuildingEntitySpawner>()->SpawnTheBuilding(*launcher.dummyBullet);
    stage.Frames(5);
    // Had both landed on one tile, only one would be missing.
    EXPECT_EQ(TargetSearch(launcher, aim).FreeTiles(false).size(), places.size() - 2);
}

// "Pins every foe around it."
TEST_F(TrueTexts, SpeakOfEverybodyWhereEverybodyIsMeant) {
    RunningGame::Get().isWaveInProgress = [] { return true; };
    for (const char* id : {"CB11", "CB20"}) {
        BuildingEntity& tower = Build(id);
        const GlobalizedTilePos place = tower.GetRootGlobalizedTilePos();
        const float reach = tower.weaponSlots[0]->weapon->GetRange().Max();
        std::set<int32_t> tiles;
        for (auto& path : paths) {
            for (size_t dot = 2; dot < path->Tiles.size(); dot++) {
                const GlobalizedTilePos& pos = path->Tiles[dot].Pos;
                // Distances are compared as squares, hence reach * reach. The set is asked last
                // and takes a tile only once, so where paths share a tile one foe is sent, and
                // tiles.size() is the number of foes.
                if (pos.IsInsideDistanceRange(place, 0, reach * reach) && tiles.insert(pos.Key()).second)
                    Send("F07", path, dot);
            }
        }
        stage.Frames(3);
        for (CharacterEntity* one : manager.EnemyCharacters())
            one->getVelocity = [](double, float) { return 0.0f; };
        manager.StartTheEntityUpdater();
        // Gathered over 30 frames of 0.1 s, because a foe may be free again before the last of
        // them is pinned. Ids count each foe once.
        std::set<int32_t> pinned;
        for (int frame = 0; frame < 30; frame++) {
            Program::Frame(0.1f);
            for (CharacterEntity* one : manager.EnemyCharacters()) {
                if (one->isPinned) pinned.insert(one->selfId);
            }
        }
        manager.StopTheEntityUpdater();
        EXPECT_GT(tiles.size(), 3u);
        EXPECT_EQ(pinned.size(), tiles.size()) << id;
        manager.PurgeRoundEntities();
        manager.RemoveAndDestroy(tower);
        stage.Frames(2);
    }
}

}  // namespace
}  // namespace keepfront
