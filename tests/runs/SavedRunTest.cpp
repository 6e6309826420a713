/*
 * Saves runs, restarts the game and checks that what comes back is what was left: supplies,
 * buildings, zones, random seeds, ranges and the course of the next fight. The usual path is to
 * play with a RunPlayer, call Restart on the stage, put a new player in the old one's place and
 * compare. Some tests write to the save data directly, to see how old shapes and spoiled values
 * are read. The helpers turn the state of the board or a whole fight into something that can be
 * compared in one go.
 */
#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "framework/save/SaveSystem.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/PathsManager.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/Views.h"
#include "game/meta/ProgressDataService.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/RandomService.h"
#include "game/saved/ProgressSaveComponent.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"
#include "tools/ScriptedHands.h"

namespace keepfront {
namespace {

static float Supply() { return Services::CurrenciesService().Get(CurrencySpace::Live, CurrencyType::Supply); }

// The file is written a little later than it is asked for.
TEST(SavedRun, HoldsOneMoment) {
    Stage stage;
    // Held in an optional so that emplace can destroy the player of the old game and make a new
    // one after the restart.
    std::optional<RunPlayer> player(std::in_place, "GREENS");
    player->Prepare();
    float before = Supply();
    const BlueprintData& blueprint = RunPlayer::FirstBlueprint();
    ASSERT_TRUE(player->Build(blueprint, player->BestPlaces(blueprint.GetBuildingData()).front()));
    // Proves that the tower was paid for. Otherwise the supply found after the restart would say
    // nothing about which moment was saved.
    ASSERT_LT(Supply(), before - 1);
    stage.Restart();
    player.emplace("");
    player->Prepare();
    // The save holds the moment before the tower: its price is not missing, and the headquarters
    // is the one building. The supply comes back as a whole number, hence the rounding.
    EXPECT_EQ(Supply(), std::nearbyint(before));
    EXPECT_EQ(EntityManager::Instance()->Buildings().size(), 1u);
}

// Closed while its board is made, or while the player chooses what helps him.
TEST(SavedRun, IsNeverHalf) {
    for (bool isBoardMade : {false, true}) {
        Stage stage;
        RunPlayer player("GREENS");
        Services::SkillService().CurrentHelpLevel = 1;
        // The first case stops as soon as one zone exists, the second when the choice of help is
        // on the screen.
        player.WaitUntil([=] {
            return isBoardMade ? Views::IsOpen(ViewId::SpecialRewardView)
                               : !ZoneManager::Instance()->GetAllZones().empty();
        });
        if (isBoardMade) {
            // With the scripted hands switched off nobody makes the choice, so the restart finds
            // it still open after three seconds.
            player.Game().SetEnabled(false);  // he thinks about it
            stage.Run(3);
        }
        stage.Restart();
        RunPlayer again("");
        EXPECT_EQ(Services::ProgressDataService().ProgressSaveData().HeroType, "") << isBoardMade;
    }
}

// What the player has built, and what it has become; by which ways the foes will come, and what chance will
// do.
static std::string Everything() {
    // All goes into one text, so a failed comparison shows the lines that differ. Anything added
    // here must come back from a save exactly, or KeepsWhatWasBuilt fails.
    std::string state = WriteText(RandomService::CurrentSeeds());
    for (const auto& path : PathsManager::Instance()->Paths)
        state += fmt::format(" {} from {}", path->Tiles.size(), path->Tiles.back().Pos.ToString());
    state += "\n";
    for (BuildingEntity* building : EntityManager::Instance()->Buildings()) {
        state += fmt::format("{} at {} {}: {} of {} hp, {} levels, sells for {}, has done {}\n",
                             building->buildingType, building->rootTileBasement->globalizedTilePos.ToString(),
                             building->rotationAngle, building->hp, building->MaxHp(),
                             building->currentUpgradeLevel, building->GetSellPrice(),
                             WriteText(building->GetLiveStats()));
        for (auto& slot : building->weaponSlots)
            state += fmt::format("    {} {}\n", WriteText(slot->weapon->GenerateSavedData()),
                                 WriteText(slot->weapon->GetLiveStats()));
    }
    return state;
}

// Whatever can be built, anywhere, some of it improved and some sold again.
static void BuildAtRandom(RunPlayer& player, Random& random) {
    static constexpr const char* onlyOne = "F1H10CB01";
    // Needs a list that isn't empty, as there is no element to draw otherwise; that is why places
    // is checked before it is drawn from.
    auto draw = [&](auto& all) { return all.begin() + random.Integer(static_cast<int32_t>(all.size())); };
    ScriptedHands& game = player.Game();
    for (int i = 0; i < 8; i++) {
        const BlueprintData& blueprint = **draw(Database::All<BlueprintData>());
        std::vector<GlobalizedTilePos> places = player.BestPlaces(blueprint.GetBuildingData());
        if (blueprint.towersType == onlyOne || places.empty()) continue;
        player.Build(blueprint, *draw(places));
    }
    for (BuildingEntity* building : EntityManager::Instance()->GetListOfAllBuildings()) {
        // Of eight equal chances, 0 to 3 upgrade the building, 7 sells it, and 4 to 6 leave it as
        // it is.
        int chance = random.Integer(8);
        if (chance < 4) game.Upgrade(*building);
        if (chance == 7) game.Sell(*building);
    }
}

// Closed before each round, and before each wave.
TEST(SavedRun, KeepsWhatWasBuilt) {
    Stage stage;
    std::optional<RunPlayer> player(std::in_place, "GREENS");
    // A fixed seed, so that a failure in some round can be had again.
    Random random(1);
    for (int round = 0; round < 10; round++) {
        // Each round is saved and loaded twice, once when the player's turn comes and once after
        // Prepare, which makes twenty restarts in all.
        for (bool isPrepared : {false, true}) {
            isPrepared ? player->Prepare() : player->WaitForTurn();
            stage.Frames(2);
            std::string before = Everything();
            stage.Restart();
            player.emplace("");
            player->WaitForTurn();
            ASSERT_EQ(Everything(), before) << "round " << round;
        }
        // Set after the comparisons, so it doesn't disturb them, and high enough again each round
        // for the random building to go on.
        for (CurrencyType type : {CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech})
            Services::CurrenciesService().Set(type, 2000);
        BuildAtRandom(*player, random);
        // Even rounds are skipped and odd ones fought, so that statistics from real fights get
        // into the save too. The cast gives both branches the type void.
        round % 2 == 0 ? player->SkipWave() : void(player->Fight());
    }
    // Guards against a run in which hardly anything was built and the comparisons had little to
    // compare.
    EXPECT_GT(EntityManager::Instance()->Buildings().size(), 10u);
}

// A threat opens and sends a swarm, and each lets all towers see farther until the run ends.
TEST(SavedRun, KeepsWhatTheSwarmHasChanged) {
    Stage stage;
    auto bringClearAir = [] {
        for (EnemySwarmData& swarm :
             GlobalSettingsData::Instance().generalSettings.threatLevels[0].enemySwarms) {
            // Replaces the effects of each swarm in the first threat level, so the test knows what
            // will change whichever swarm comes.
            swarm.effectsWhenActivated = {std::make_shared<GameEffectData>()};
            ReadText("\"all: range+0.5\"", *swarm.effectsWhenActivated[0]);
            ReadText("[\"D1_04\"]", swarm.becomeAvailableSkills);
        }
    };
    auto range = [] {
        return EntityManager::Instance()->GetHQEntity()->weaponSlots[0]->weapon->distanceRange.Max();
    };
    bringClearAir();
    std::optional<RunPlayer> player(std::in_place, "GREENS");
    player->Prepare();
    const float before = range();
    player->Fight();
    player->Prepare();
    const float after = range();
    EXPECT_GT(after, before);

    stage.Restart();
    // The settings are changed in memory and are no part of the save, so they are changed again
    // before the new player loads the run.
    bringClearAir();
    player.emplace("");
    player->Prepare();
    EXPECT_EQ(range(), after);
    const BlueprintData& blueprint = RunPlayer::FirstBlueprint();
    const BuildingEntity* tower =
        player->Build(blueprint, player->BestPlaces(blueprint.GetBuildingData()).front());
    ASSERT_TRUE(tower);
    stage.Frames(3);
    const Weapon& gun = *tower->weaponSlots[0]->weapon;
    // This tower was built after the restart and has no earlier range to compare with. So the
    // headquarters' gain is added to the range in the tower's own weapon data, and the gun must
    // reach beyond that.
    EXPECT_GT(gun.distanceRange.Max(), gun.weaponData->distanceRange.Max() + after - before);
}

struct Fight {
    std::vector<std::pair<std::string, Vector3>> foes;  // each where it was first seen
    int framesToFirstHit = 0;
};
// Sends the wave and waits twice, first until it is in progress and then until it is over. The
// watching is done inside the condition, which sees the foes each time it is asked.
static Fight NextFight(RunPlayer& player) {
    Fight fight;
    std::set<CharacterEntity*> known;
    bool isHurt = false;
    player.Game().SendWave();
    for (bool isWanted : {true, false}) {
        player.WaitUntil([&] {
            std::set<CharacterEntity*> present;
            for (CharacterEntity* foe : EntityManager::Instance()->EnemyCharacters()) {
                present.insert(foe);
                if (!known.contains(foe))
                    fight.foes.emplace_back(foe->GetEntityType(), foe->GetTransform().Position());
                isHurt |= foe->hp < foe->MaxHp();
            }
            // Foes that are gone drop out here. If a new foe later gets the address of a dead one,
            // it still counts as new.
            known = present;
            // Adds 1 for each look until a foe has lost health, and 0 from then on: if the first
            // wound is seen at the 50th look, the result is 49.
            fight.framesToFirstHit += !isHurt;
            return Services::GameRoundService().isWaveInProgress == isWanted;
        });
    }
    return fight;
}

TEST(SavedRun, FightsAsItWasLeft) {
    Stage stage;
    std::optional<RunPlayer> player(std::in_place, "GREENS");
    player->Prepare();
    player->Fight();
    player->Prepare();
    stage.Run(2);  // until all is written
    // The files are set aside before the first fight, because that fight goes on saving into the
    // stage's folder.
    std::filesystem::path kept = stage.folder.string() + "-kept";
    std::filesystem::copy(stage.folder, kept, std::filesystem::copy_options::recursive);
    Fight before = NextFight(*player);
    stage.Restart();
    // The old folder has to go first, since a folder can't be renamed onto one that still has
    // files. The swap comes before the new player, who then loads the state from before the fight.
    std::filesystem::remove_all(stage.folder);
    std::filesystem::rename(kept, stage.folder);
    player.emplace("");
    player->WaitForTurn();
    Fight after = NextFight(*player);

    // Ends the test if the numbers differ, as the loop below uses one index for both lists.
    ASSERT_EQ(before.foes.size(), after.foes.size());
    for (size_t i = 0; i < before.foes.size(); i++) {
        EXPECT_EQ(before.foes[i].first, after.foes[i].first);
        EXPECT_LT(glm::distance(before.foes[i].second, after.foes[i].second), 0.1f)
            << "a frame's way at most";
    }
    EXPECT_NEAR(before.framesToFirstHit, after.framesToFirstHit, 1) << "the gun still looks where it looked";
}

TEST(SavedRun, KeepsStatisticsWhereOtherProgramsLookForThem) {
    ProgressSaveData run;
    // Building 1 has its figures inside "stats" and building 2 has them directly in "LiveStats".
    // Both shapes must be read, and the first is the one that must be written.
    ReadText(R"({"Buildings": {"1": {"LiveStats": {"stats": {"DamageDone": {"valueThisGame": 7}}}},
                               "2": {"LiveStats": {"DamageDone": {"valueThisGame": 7}}}}})",
             run);
    for (auto& [id, building] : run.Buildings)
        EXPECT_EQ(building.LiveStats->DamageDone.valueThisGame, 7) << id;
    EXPECT_THAT(WriteText(run), testing::HasSubstr(R"("LiveStats":{"stats":{"DamageDone":{)"));
}

// One fault at a time, in a run with a headquarters, a tower, and four zones.
TEST(SavedRun, GoesOnWithWhatIsSound) {
    using Run = ProgressSaveData;
    constexpr float nan = std::numeric_limits<float>::quiet_NaN();
    // Buildings are sorted by their key, and in this run the tower comes last and the headquarters
    // first. Being static, this can be used by the lambdas below without a capture, which they
    // need to be plain function pointers.
    static constexpr auto tower = [](Run& run) -> BuildingSavedData& {
        return std::prev(run.Buildings.end())->second;
    };
    // One row holds a part of the expected error, the change that spoils the save, and how many
    // zones and buildings must be left. The defaults fit faults that cost neither.
    struct {
        std::string told;
        void (*spoil)(Run&);
        size_t zones = 4, buildings = 2;
    } const cases[] = {
        {"loses the zone 'Nowhere'", [](Run& run) { run.Zones.back().ZoneId = "Nowhere"; }, 3},
        {"loses the zone", [](Run& run) { run.Zones.back().NormalizedZonePos.x = nan; }, 3},
        {"loses the zone", [](Run& run) { run.Zones.back().NormalizedZonePos.y = 1e9f; }, 3},
        {"loses the zone", [](Run& run) { run.Zones.push_back(run.Zones.back()); }},
        {"no ground for its headquarters", [](Run& run) { run.Zones.erase(run.Zones.begin()); }},
        {"unknown zone 'Nowhere' in hand", [](Run& run) { run.ZoneToPlace.ZoneId = "Nowhere"; }},
        {"loses the building 'Nobody'", [](Run& run) { tower(run).EntityID = "Nobody"; }, 4, 1},
        {"loses the building", [](Run& run) { tower(run).NormalizedZonePos.x = nan; }, 4, 1},
        {"loses the building", [](Run& run) { tower(run).NormalizedZonePos.y = -1e9f; }, 4, 1},
        {"no upgrade 0 at level 9", [](Run& run) { tower(run).PurchasedUpgrades = {{.Level = 9}}; }},
        {"with impossible figures", [](Run& run) { tower(run).Weapons[0].MagazineSize = -2000000000; }},
        {"has no headquarters", [](Run& run) { run.Buildings.erase(run.Buildings.begin()); }},
        {"has a headquarters with -1 of", [](Run& run) { run.HqHp = -1; }},
        {"3.4e+38 cards 'BPCB07'", [](Run& run) { run.Blueprints["BPCB07"] = 3.4e38f; }},
        {"2147483647 levels of help", [](Run& run) { run.CurrentHelpLevel = 2147483647; }},
        {"nan of Tech", [](Run& run) { run.Currencies[CurrencyType::Tech] = nan; }},
        {"can't be in round -1", [](Run& run) { run.RoundIndex = -1; }},
        {"unknown difficulty 99", [](Run& run) { run.DifficultyLevel = 99; }},
        {"'Nobody', whom nobody knows", [](Run& run) { run.HeroType = "Nobody"; }},
        {"Invalid GAMEID", [](Run& run) { run.EncodedSeed = "?"; }},
    };

    Stage stage;
    std::optional<RunPlayer> player(std::in_place, "GREENS");
    player->Prepare();
    const BlueprintData& blueprint = RunPlayer::FirstBlueprint();
    player->Build(blueprint, player->BestPlaces(blueprint.GetBuildingData()).front());
    player->SkipWave();
    player->SkipWave();
    player->Prepare();
    // A copy, not a reference: each case starts from it again, so that no fault is carried into
    // the next one.
    const Run sound = Services::ProgressDataService().ProgressSaveData();
    for (auto& one : cases) {
        SCOPED_TRACE(one.told);
        auto* file = SaveSystem::GetComponent<ProgressSaveComponent>();
        file->SaveData() = sound;
        one.spoil(file->SaveData());
        file->SetDirtyAsItIs();
        stage.Restart();
        // Cleared after the restart and before the new player, so that what is left in the list
        // comes from loading the spoiled save.
        stage.errors.clear();
        player.emplace("");
        player->WaitForTurn();
        EXPECT_EQ(ZoneManager::Instance()->GetAllZones().size(), one.zones);
        EXPECT_EQ(EntityManager::Instance()->Buildings().size(), one.buildings);
        EXPECT_GT(EntityManager::Instance()->GetHQEntity()->hp, 0);
        // Exactly one error is allowed: a fault must be told once and must not bring others after
        // it.
        EXPECT_THAT(stage.errors, testing::ElementsAre(testing::HasSubstr(one.told)));
    }

    auto* file = SaveSystem::GetComponent<ProgressSaveComponent>();
    file->SaveData() = sound;
    // Here nothing is broken but the order of the zones. After loading, the zone at the default
    // cell, where the headquarters stands, must be first again.
    std::ranges::reverse(file->SaveData().Zones);
    file->SetDirtyAsItIs();
    stage.Restart();
    player.emplace("");
    player->WaitForTurn();
    const ZoneSavedData& first = Services::ProgressDataService().ProgressSaveData().Zones.front();
    EXPECT_EQ(first.Cell(), NormalizedZonePos()) << "the headquarters' ground is laid first";
}

}  // namespace
}  // namespace keepfront
