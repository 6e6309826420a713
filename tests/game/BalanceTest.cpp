/*
 * Checks the arithmetic and the choices behind the game's balance: wave scores, zone rounds,
 * currency rates, supply income, threat windows, upgrade prices, skill conditions and starting
 * zones. The tests fill plain settings objects by hand and compare what their methods return with
 * numbers worked out beforehand. What those methods want to know about the current game they ask
 * of RunningGame, whose answers the tests replace with lambdas, and of the RunData that
 * GlobalSettingsData points to. Both are shared, so a test sets them before it calls the method
 * that reads them.
 */
#include "game/data/fighters/BuildingUpgradeItemData.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunningGame.h"
#include "game/data/zones/ZoneRootData.h"
#include "tests/Stage.h"

namespace keepfront {

// The first pair rules the regular waves, the second the endless ones, which begin after wave 35
// in the cases below.
static GeneralSettingsData Invasion(float base, float growth, float endlessBase, float endlessGrowth) {
    GeneralSettingsData settings;
    settings.invasionBase = base;
    settings.invasionMod = growth;
    settings.endlessInvasionBase = endlessBase;
    settings.endlessInvasionMod = endlessGrowth;
    return settings;
}

TEST(GeneralSettings, ScoresEachWave) {
    Stage stage;
    struct Case {
        GeneralSettingsData settings;
        int32_t wave, score;
    };
    // With base 10 and growth 1.1, waves 1 and 2 lie 10 * 1.1 = 11 apart. Wave 35 still uses the
    // regular pair, while wave 36 is the first to use the endless one: 500 * 2 = 1000. Settings of
    // zero or less still give a score of 1, and by wave 400 the endless growth is far beyond
    // int32_t, so the score must stop at its maximum instead of overflowing.
    const Case cases[] = {
        {Invasion(10, 1.1f, 0, 0), 1, 21},
        {Invasion(10, 1.1f, 0, 0), 2, 32},
        {Invasion(1, 1, 500, 2), 35, 36},
        {Invasion(1, 1, 500, 2), 36, 1000},
        {Invasion(0, 0, 0, 0), 7, 1},
        {Invasion(-10, 1, 0, 0), 7, 1},
        {Invasion(1, 1, 500, 2), 400, std::numeric_limits<int32_t>::max()},
    };
    for (const Case& one : cases) EXPECT_EQ(one.settings.GetInvasionScore(one.wave), one.score) << one.wave;

    RunData run;
    // All three threats name wave 2. The first is bound to no game and the second to game 1, so
    // both add to the wave's own 32: 32 + 5 + 50 = 87. The 500 waits for game 2.
    run.extraThreats = {{.waveId = 2, .invasionScore = 5},
                        {.atSpecificGame = true, .gameId = 1, .waveId = 2, .invasionScore = 50},
                        {.atSpecificGame = true, .gameId = 2, .waveId = 2, .invasionScore = 500}};
    GlobalSettingsData::Instance().SetRunData(&run);
    EXPECT_EQ(Invasion(10, 1.1f, 0, 0).GetInvasionScore(2), 87) << "in the first of the player's games";
    // The settings were handed the address of a local, so it is taken back before run goes out of
    // scope.
    GlobalSettingsData::Instance().SetRunData(nullptr);
}

TEST(GeneralSettings, TellsTheRoundsThatBringAZone) {
    Stage stage;
    GeneralSettingsData settings;
    // Draws rounds 0 to 4 as text, one character for each, so that a failure shows the whole
    // rhythm at once.
    auto rounds = [&](int32_t gain, bool isTutorial) {
        settings.zoneGain = gain;
        // Captured by value, since the lambda stays installed after this call has returned and its
        // parameter is gone.
        RunningGame::Get().isTutorial = [=] { return isTutorial; };
        std::string all;
        for (int32_t round = 0; round < 5; round++) all += settings.IsZonePlacementRound(round) ? 'z' : '.';
        return all;
    };
    // A gain of 2 brings a zone in rounds 0, 2 and 4. The tutorial shifts the same rhythm by one
    // round, to 1 and 3.
    EXPECT_EQ(rounds(2, false), "z.z.z");
    EXPECT_EQ(rounds(2, true), ".z.z.");
    // A gain of 0 must not end in a division by zero: only round 0 brings a zone. A negative gain
    // brings one in every round tried.
    EXPECT_EQ(rounds(0, false), "z....");
    EXPECT_EQ(rounds(-1, false), "zzzzz");
}

TEST(GeneralSettings, ConvertsCurrencies) {
    using enum CurrencyType;
    struct Case {
        CurrencyType origin, destination;
        float amount, result;
    };
    // The rates are those of default-constructed settings, so changing a default means changing
    // this table. They are not inverse to each other: 10 Reconnaissance become 20 Supply, but 10
    // Supply become only 10 Reconnaissance.
    for (const Case& one : {Case{Reconnaissance, Supply, 10, 20},
                            {Supply, Reconnaissance, 10, 10},
                            {Tech, Supply, 1, 250},
                            {Tech, Reconnaissance, 3, 6},
                            {Supply, Tech, 4, 4},
                            {Grenadier, Supply, 1, 250}}) {
        EXPECT_EQ(GeneralSettingsData().GetConvertedCurrency(one.origin, one.destination, one.amount),
                  one.result)
            << NameOf(one.origin) << " to " << NameOf(one.destination);
    }
}

TEST(GeneralSettings, PaysMoreForMoreBattlefronts) {
    Stage stage;
    RunningGame::Get().distinctPaths = [] { return 3; };
    GeneralSettingsData settings;
    EXPECT_EQ(settings.GetProductionByDistincPath(CurrencyType::Supply, 10, {}), 10) << "switched off";
    settings.isSupplyProductionMultiplierByDistinctPath = true;
    // Three distinct paths multiply supply by 2.5. The switch is for supply alone, so the other
    // two currencies keep their 10.
    EXPECT_EQ(settings.GetProductionByDistincPath(CurrencyType::Supply, 10, {}), 25);
    EXPECT_EQ(settings.GetProductionByDistincPath(CurrencyType::Reconnaissance, 10, {}), 10);
    EXPECT_EQ(settings.GetProductionByDistincPath(CurrencyType::Tech, 10, {}), 10);
}

TEST(EntitiesSettings, HelpBeginnersAndPayByWave) {
    Stage stage;
    RunningGame& game = RunningGame::Get();
    // The lambdas below hold references to these two, so changing them later moves the game on
    // without installing anything anew.
    int32_t games = 0, round = 0;
    game.completedGames = [&] { return games; };
    game.roundIndex = [&] { return round; };

    EntitiesSettingsData settings;
    settings.towersDamageModifier = 20;
    settings.firstGamesTowersModifiers = {10, 5};
    // The bonus of the first games adds to the general 20 percent and also shortens reloading.
    // Game 0 has 20 + 10, so damage 1.3 and reload 0.9; game 1 has 20 + 5, so 1.25 and 0.95. Game
    // 2 is past the end of the list and keeps the bare 1.2 and 1.0.
    for (auto [damage, reload] : {std::pair{1.3f, 0.9f}, {1.25f, 0.95f}, {1.2f, 1.0f}}) {
        EXPECT_FLOAT_EQ(settings.TowersDamageModifier(), damage);
        EXPECT_FLOAT_EQ(settings.TowersReloadTimeModifier(), reload);
        games++;
    }

    // With an empty table a kill pays nothing.
    EXPECT_EQ(settings.GetSupplyPerKill(8), 0);
    // The entries are out of order and wave 1 occurs twice. Round index 8 is wave 9, which has not
    // reached the entry for 10, so the first entry for wave 1 counts: 8 * 2 = 16. Wave 10 takes 8
    // * 0.5 = 4.
    settings.globalSupplyPerHPKill = {{10, 0.5f}, {1, 2}, {1, 7}};
    round = 8;
    EXPECT_EQ(settings.GetSupplyPerKill(8), 16) << "wave 9";
    round = 9;
    EXPECT_EQ(settings.GetSupplyPerKill(8), 4) << "wave 10";
}

TEST(ThreatLevel, ComesAndWeighsByWave) {
    Stage stage;
    GlobalSettingsData& settings = GlobalSettingsData::Instance();
    RunData run;
    run.regularWaveCount = 30;
    settings.SetRunData(&run);
    // Returns the first and the last wave in which such a threat may come, both inclusive.
    auto window = [](int32_t availability, int32_t waves) {
        ThreatLevelData level{.availability = availability, .availabilityWaveCount = waves};
        return std::pair(level.Availability(), level.AvailabilityEnd());
    };
    // A negative availability counts back from the last regular wave, -1 being wave 30 itself. A
    // wave count of 0 leaves the window open, with 99999 for its end.
    EXPECT_EQ(window(-1, 0), std::pair(30, 99999));
    // Here -3 means 30 - 3 + 1 = 28, and two waves from there end at 29.
    EXPECT_EQ(window(-3, 2), std::pair(28, 29));
    EXPECT_EQ(window(5, 3), std::pair(5, 7));

    int32_t round = 0;
    RunningGame::Get().roundIndex = [&] { return round; };
    ThreatLevelData level{.swarmDistributionWeight = 1, .endlessGoalDistributionWeight = 3};
    auto weight = [&](int32_t at, int32_t length) {
        round = at;
        settings.generalSettings.endlessGoalDistributionWaveCount = length;
        return level.SwarmDistributionWeight();
    };
    // The weight slides from 1 to 3 over the ten waves after 35: at 36 it is 1 + 2 * 1/10 = 1.2,
    // at 40 it is 2, and from 45 on it stays at 3. The 30 regular waves of this run do not move
    // that start.
    for (auto [at, expected] :
         {std::pair{34, 1.0f}, {35, 1.0f}, {36, 1.2f}, {40, 2.0f}, {45, 3.0f}, {46, 3.0f}})
        EXPECT_FLOAT_EQ(weight(at, 10), expected) << at;
    // A length of 0 must not divide by zero. The weight then jumps straight to its goal at 36.
    EXPECT_EQ(weight(35, 0), 1);
    EXPECT_EQ(weight(36, 0), 3);
    settings.SetRunData(nullptr);
}

TEST(Upgrade, IsPaidInWholeUnits) {
    Stage stage;
    float owned = 10.9f;
    RunningGame::Get().currency = [&](CurrencyType) { return owned; };
    BuildingUpgradeItemData option;
    option.cost = 10;
    option.EffectiveCost().pctModifier = 2;
    // Two percent on top of 10 makes 10.2, and a broken price is rounded up, so 10.9 owned is not
    // enough. BaseCost leaves the modifiers out.
    EXPECT_EQ(option.Cost(), 11);
    EXPECT_EQ(option.BaseCost(), 10);
    EXPECT_FALSE(option.IsEnoughCurrency());
    owned = 11;
    EXPECT_TRUE(option.IsEnoughCurrency());

    // A reduction greater than the price stops at 0 instead of going negative, so even an empty
    // purse can pay.
    option.EffectiveCost().rawModifier = -30;
    owned = 0;
    EXPECT_EQ(option.Cost(), 0);
    EXPECT_TRUE(option.IsEnoughCurrency());
}

TEST(Skill, IsOfferedWhereItMakesSense) {
    Stage stage;
    RunningGame::Get().faction = [] { return std::string("Faction2"); };
    RunningGame::Get().placedTowers = [](auto& tower) { return tower == "CB04" ? 1 : 0; };

    SkillData skill;
    EXPECT_TRUE(skill.IsAvailable());
    // One fulfilled entry of this list is enough: CB01 is not placed, but CB04 is.
    skill.bundleRestrictionsOr = {{.towerType = {"CB01"}}, {.towerType = {"CB04"}}};
    EXPECT_TRUE(skill.IsAvailable());
    const BundleRestrictionData notForge{.restrictionType = BundleRestrictionType::ByFactionType,
                                         .reverseCondition = true,
                                         .factionType = {"Faction2"}};
    // Every entry of this list has to hold as well. The condition is reversed and the player's
    // faction is the one it names, so it fails and outweighs the fulfilled list above.
    skill.bundleRestrictionsAnd = {notForge};
    EXPECT_FALSE(skill.IsAvailable());

    skill.name = "D1_05";
    // The code stays empty until useCode asks for it, even though the name is already set.
    EXPECT_EQ(skill.Code(), "");
    skill.useCode = true;
    EXPECT_EQ(skill.Code(), "R15");
}

TEST(Faction, ChoosesItsFirstZoneByItsPaths) {
    Stage stage;
    FactionData faction;
    faction.hqPatterns = {"HQ02_N", "HQ02_NS", "HQ02_NES"};
    // Of the three patterns only HQ02_NS has exactly two roads.
    EXPECT_EQ(faction.GetHQSectionPattern(ZonePathType::Two)->name, "HQ02_NS");
    EXPECT_EQ(faction.GetHQSectionPattern("HQ02_NES")->name, "HQ02_NES");
    // Asking by name finds only this faction's own patterns, and any other name throws instead of
    // falling back on one of them.
    EXPECT_THROW(faction.GetHQSectionPattern("HQ01_N"), std::out_of_range);
    std::set<std::string> drawn;
    // If the three are drawn evenly, the chance that one is missing after 100 draws is about 3 *
    // (2/3)^100, too small to make this test fail by luck.
    for (int i = 0; i < 100; i++) drawn.insert(faction.GetHQSectionPattern(ZonePathType::Four)->name);
    EXPECT_EQ(drawn.size(), 3u) << "none has four paths, so any will do";
}

}  // namespace keepfront
