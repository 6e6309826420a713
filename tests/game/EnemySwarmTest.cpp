/*
 * Checks which swarms a wave buys with its score and when their foes arrive. The Swarms fixture
 * lays a small board and a run whose threats each test adds. Buy sets the round, evaluates the
 * threats and returns the purchase as text, while Send plays a wave on a living board whose foes
 * are then counted or timed. Send neither sets the round nor evaluates threats, so a Buy has to
 * come before it.
 */
#include "game/data/CharacterPool.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/GameRoundService.h"
#include "game/rules/RandomService.h"
#include "tests/game/BoardStage.h"

#include <numeric>

namespace keepfront {
namespace {

// A headquarters with ways to three sides, and a run with the threats of the test's choice.
class Swarms : public testing::Test {
protected:
    BoardStage stage;
    RunData run;

    Swarms() {
        run.regularWaveCount = 20;
        Build();
    }

    // Kept apart from the constructor because a test that reopens the stage has to lay the board
    // again. The settings get a pointer to run, so threats added later are seen without another
    // call.
    void Build() {
        GlobalSettingsData::Instance().SetRunData(&run);
        stage.Place("HQ01_NES", 0, 0, "NES");
        stage.Place("ZoneL1_001", 0, -1, "NS");
        stage.Place("ZoneL1_001", 1, 0, "EW");
        stage.Place("ZoneL1_001", 0, 1, "NS");
        stage.FindPaths();
    }

    EnemySwarmService& Service() { return Services::EnemySwarmService(); }

    // What a wave buys, as "F01 F01 F03".
    std::string Buy(int32_t roundIndex, int32_t score) {
        // Rounds count from 0 and waves from 1, so wave 3 is round 2. The threats are evaluated
        // before buying, as that decides which of them are open.
        Services::GameRoundService().roundIndex = roundIndex;
        Service().EvaluateThreatLevels(roundIndex);
        std::string bought;
        for (auto& swarm : Service().GetEnemySwarmsInAdvance(score)) {
            bought += (bought.empty() ? "" : " ") + swarm.data->characterId;
        }
        return bought;
    }

    // On a headquarters that stands there.
    RoutineHandle Send(int32_t score) {
        stage.CreatePoolsOfShots();
        // Only F01 and F03 get a pool, so tests that send a wave keep to these two.
        for (const char* foe : {"F01", "F03"})
            PoolManager::CreatePool<CharacterEntity>(0, "characters/Foe", PoolOf(foe), nullptr);
        stage.Add<EntityFactory>()->InstantiateHQ("HQ01", nullptr, [](BuildingEntity& hq) {
            // The round service must know the headquarters before the wave starts, since a wave
            // ends early when it is dead.
            Services::GameRoundService().hq = dynamic_cast<HQEntity*>(&hq);
        });
        EntityManager::Instance()->StartTheEntityUpdater();
        return Routines::Start(Service().SendEnemySwarms(score));
    }

    // Adds a threat that is open from wave 1 and whose swarms are single, mandatory foes. Callers
    // finish changing the returned threat before adding the next, because a growing list may move
    // its elements.
    ThreatLevelData& Threat(float weight, std::initializer_list<std::pair<const char*, int32_t>> foes) {
        ThreatLevelData& threat = run.threatLevels.emplace_back();
        threat.availability = 1;
        threat.swarmDistributionWeight = weight;
        for (auto& [foe, cost] : foes) {
            EnemySwarmData& swarm = threat.enemySwarms.emplace_back();
            swarm.characterId = std::string(foe);
            swarm.population = 1;
            swarm.invasionCost = cost;
            swarm.isMandatory = true;
        }
        return threat;
    }
};

TEST_F(Swarms, ThreatsOpenAndCloseWithTheirWaves) {
    Threat(1, {{"F01", 1}});
    // Each weight dwarfs the one before, so the last pick shows the newest threat that is open.
    // Opening at 3 for 2 waves covers waves 3 and 4, and on wave 5 F01 is back. An availability of
    // -1 means the last regular wave, here 20.
    ThreatLevelData& shortly = Threat(1000, {{"F02", 1}});
    shortly.availability = 3;
    shortly.availabilityWaveCount = 2;
    ThreatLevelData& last = Threat(1'000'000, {{"F03", 1}});
    last.availability = -1;

    const std::pair<int32_t, const char*> waves[] = {{1, "F01"}, {2, "F01"}, {3, "F02"},
                                                     {4, "F02"}, {5, "F01"}, {20, "F03"}};
    for (auto& [wave, foe] : waves) {
        // Shares decide from the second pick on.
        std::string bought = Buy(wave - 1, 20);
        EXPECT_GE(bought.size(), 3u);
        // Ids here are three characters long, so this cuts out the last swarm bought.
        EXPECT_EQ(bought.substr(bought.size() - 3), foe) << "wave " << wave;
    }
    std::string warned;  // after each wave, of whom
    // The loop counts with the service's own round index, through a reference, so AnnouncedFoes
    // sees each step. F03, due on wave 20, is announced from 17 on, three waves ahead.
    for (int32_t& round = Services::GameRoundService().roundIndex = 1; round < 20; round++) {
        for (const CharacterData* foe : Service().AnnouncedFoes())
            warned += fmt::format("{}:{} ", round, foe->name);
    }
    EXPECT_EQ(warned, "1:F02 2:F02 17:F03 18:F03 19:F03 ");
    EXPECT_TRUE(Service().IsWaveAThreat(3));
    EXPECT_FALSE(Service().IsWaveAThreat(20));
}

TEST_F(Swarms, SharesFollowTheWeightsAndEntryPointsTakeTurns) {
    Threat(1, {{"F01", 5}});
    Threat(3, {{"F02", 5}});
    // Called for its evaluation of the threats, which the direct purchase below relies on.
    Buy(0, 1);
    auto swarms = Service().GetEnemySwarmsInAdvance(20);
    ASSERT_EQ(swarms.size(), 4u);
    // A score of 20 buys four swarms at 5 each, and weights of 1 to 3 split them into one F01 and
    // three F02.
    EXPECT_EQ(std::ranges::count(swarms, "F01", [](auto& one) { return one.data->characterId; }), 1);
    std::set<int32_t> entries;
    for (int i = 0; i < 3; i++) {
        // The first three swarms must use three different entry points, one for each side with a
        // way.
        entries.insert(PathsManager::Instance()->Paths[swarms[i].pathIndexes.front()]->LastDot().Pos.Key());
    }
    EXPECT_EQ(entries.size(), 3u);
}

TEST_F(Swarms, BuyingEndsWhenNothingCanBeBought) {
    Threat(1, {{"F01", 0}});
    EXPECT_EQ(Buy(0, 50), "F01") << "what costs nothing comes once";

    Threat(1, {{"F02", 5}}).enemySwarms[0].supportedNestZoneType = {"NestZone"};
    // Forgets what the service kept about the earlier threats, so that the new set is judged
    // afresh.
    Service().CleanUp();
    EXPECT_EQ(Buy(0, 50), "F01") << "there is no nest";

    run.threatLevels.clear();
    Threat(1, {{"F01", 99}});
    Service().CleanUp();
    EXPECT_EQ(Buy(0, 50), "");
    // A score that buys nothing is not dropped silently but recorded as lost.
    EXPECT_EQ(Service().LastInvasionScoreLost, 50);

    run.threatLevels.clear();
    Threat(1, {{"F01", 1}});
    Service().CleanUp();
    // At a cost of 1 this score would pay for some two billion swarms. Each takes four characters
    // in the text, so the bound allows 5000 at most.
    EXPECT_LT(Buy(0, std::numeric_limits<int32_t>::max()).size(), 20'000u) << "no wave has time for more";
}

TEST_F(Swarms, ExtraThreatsComeOnTheirWaveWhateverItBuys) {
    Threat(1, {{"F01", 5}});
    ExtraEnemySwarmData late;
    late.characterId = "F03";
    late.population = 1;
    late.delayInSeconds = 2;
    run.extraThreats = {{.waveId = 2, .enemySwarms = {late}},
                        {.atSpecificGame = true, .gameId = 2, .waveId = 2, .enemySwarms = {late}}};
    EXPECT_EQ(Buy(0, 5), "F01");
    // The extra foe costs nothing of the score, as F01 is still bought with all 5. It comes once,
    // so the entry for game 2 does not apply.
    EXPECT_EQ(Buy(1, 5), "F03 F01");

    GlobalSettingsData::Instance().generalSettings.swarmsMaxDuration = 1;
    EntityManager& entities = *EntityManager::Instance();
    RoutineHandle wave = Send(5);
    stage.Run(1.8f);
    // The delay of 2 seconds outlasts the maximum duration of 1 and is still kept: after 1.8
    // seconds only F01 is there, and the wave goes on until F03 has come.
    EXPECT_EQ(entities.EnemyCharacters().size(), 1u);
    EXPECT_TRUE(wave.IsRunning());
    stage.Run(1);
    EXPECT_EQ(entities.EnemyCharacters().size(), 2u);
    EXPECT_FALSE(wave.IsRunning());
}

TEST_F(Swarms, NobodyWaitsForTheNextOneWhenTheHeadquartersHasFallen) {
    Threat(1, {{"F01", 50}});
    Buy(9, 100);
    RoutineHandle wave = Send(100);  // half a minute apart
    stage.Run(1);
    EXPECT_EQ(EntityManager::Instance()->EnemyCharacters().size(), 1u);
    // A score of 100 at 50 each buys two swarms, so the second is still awaited when the
    // headquarters falls.
    Services::GameRoundService().hq->IsDead = true;
    stage.Run(0.2f);
    EXPECT_FALSE(wave.IsRunning());
}

// At triple speed a frame lasts three times as long, and each foe of a swarm waits for the one before.
TEST_F(Swarms, ComeAtTheSameMomentsAtAnySpeed) {
    for (EnemySwarmData& swarm : Threat(1, {{"F01", 10}, {"F03", 10}}).enemySwarms) {
        swarm.population = 20;
        swarm.spawnRate = {0.15f, 0.3f};
    }
    auto momentsOf = [&](int32_t speed) {
        // The same seed for both speeds, so that any difference comes from the speed alone.
        RandomService::SetEncodedSeed("KEEPFR");
        Buy(4, 1);
        RoutineHandle wave = Send(100);
        const EntityManager& entities = *EntityManager::Instance();
        EntityManager::Instance()->SetSpeedMultiplier(speed);
        std::map<int32_t, double> arrivals;
        // The time limit ends the loop even if the wave never finishes.
        while (wave.IsRunning() && entities.GameTime() < 100) {
            stage.Frames(1);
            for (CharacterEntity* foe : entities.EnemyCharacters()) {
                // emplace leaves an existing entry alone, so the first frame in which a foe is
                // seen counts as its arrival. Standing still, it cannot reach the headquarters
                // meanwhile.
                arrivals.emplace(foe->selfId, entities.GameTime());
                foe->getVelocity = [](double, float) { return 0.0f; };
            }
        }
        std::vector<double> moments;
        for (auto& [_, moment] : arrivals) moments.push_back(moment);
        std::ranges::sort(moments);
        return moments;
    };
    const std::vector<double> slow = momentsOf(0);
    // The second run needs a new stage and board, while run keeps its threats.
    stage.Reopen();
    Build();
    const std::vector<double> fast = momentsOf(2);
    // 100 / 10 gives ten swarms of 20 foes. These are assertions because the loop below indexes
    // both lists.
    ASSERT_EQ(slow.size(), 200u);
    ASSERT_EQ(fast.size(), 200u);
    for (size_t i = 0; i < slow.size(); i++) EXPECT_NEAR(slow[i], fast[i], 0.4) << i;
}

TEST_F(Swarms, AGameIdSendsTheSameWavesAlsoWhenTheRunIsContinued) {
    auto play = [&](bool isContinued) {
        const RunData* calm = Database::Find<RunData>("CalmWater");
        EXPECT_TRUE(calm);
        GlobalSettingsData::Instance().SetRunData(calm);
        RandomService::SetEncodedSeed("KEEPFR");
        Service().CleanUp();
        std::vector<std::string> waves;
        const GeneralSettingsData& settings = GlobalSettingsData::Instance().generalSettings;
        for (int32_t round = 0; round < 40; round++) {
            Services::GameRoundService().isEndlessMode = round >= calm->regularWaveCount;
            if (isContinued) {
                auto saved = RandomService::CurrentSeeds();
                RandomService::SetEncodedSeed("KEEPFR");
                Service().CleanUp();
                // Acts out loading a saved game: from the seed and a clean service, the past
                // rounds are evaluated again without buying. Restoring the saved seeds then lets
                // the purchase draw the numbers it would have drawn in one sitting.
                for (int32_t past = 0; past < round; past++) Service().EvaluateThreatLevels(past);
                RandomService::RestoreSavedSeeds(saved);
            }
            // The score is asked for by wave number, but Buy takes the round, one less.
            waves.push_back(Buy(round, settings.GetInvasionScore(round + 1)));
            EXPECT_FALSE(waves.back().empty()) << "wave " << round + 1;
        }
        return waves;
    };
    auto first = play(false);
    // Playing afresh twice shows that nothing is left over from the first time, before the
    // continued run is compared.
    EXPECT_EQ(play(false), first);
    EXPECT_EQ(play(true), first);
}

}  // namespace
}  // namespace keepfront
