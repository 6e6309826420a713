/*
 * Plays whole waves and checks what they pay, count, sound like and leave behind. The WaveRun
 * fixture adds a small run of its own to the global list, with one kind of foe, so that results
 * can be worked out exactly. Most tests follow the same path: Prepare makes the run ready,
 * SendWave starts the wave, and WaitUntil watches the round service, while a Witness notes deaths
 * and victories from the messages. The WaveRuns tests use other levels and compare runs that
 * should be alike.
 */
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "framework/audio/AudioManager.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/TilePath.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/flow/Breakthroughs.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/WaveScoreService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffectsService.h"
#include "tests/Stage.h"
#include "tools/PointerPlayer.h"
#include "tools/ScriptedHands.h"
#include "ui/screens/waveend/BreakthroughUI.h"
#include "ui/screens/waveend/WaveRecapUI.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {
namespace {

// A run whose waves are three Crawlers each.
class WaveRun : public testing::Test {
protected:
    static constexpr int32_t level = 99;
    Stage stage;
    RunData run;
    // A reference to the global list itself, so what is added here is seen by the whole game.
    std::vector<const RunData*>& runs = GlobalSettingsData::Instance().runDatas;

    WaveRun() {
        run.name = "ThreeCrawlers";
        // One less than the level that is given to RunPlayer: 98 for level 99.
        run.difficultyValue = level - 1;
        run.regularWaveCount = 20;
        run.zonePathType = ZonePathType::One;
        run.globalSupplyPerHPKill = {{.waveId = 1, .ratio = 1}};
        // threat and swarm refer to elements inside their lists. Adding a second element to either
        // list while they are in use could leave them dangling.
        ThreatLevelData& threat = run.threatLevels.emplace_back();
        threat.availability = 1;
        threat.swarmDistributionWeight = 1;
        EnemySwarmData& swarm = threat.enemySwarms.emplace_back();
        swarm.characterId = std::string("F01");
        swarm.population = 3;
        swarm.invasionCost = 24;
        swarm.isMandatory = true;
        swarm.spawnRate = {1, 1};
        runs.push_back(&run);
    }
    // The list holds a pointer to the member run, so it must go before run does. It is the last
    // entry as long as nobody adds another one later.
    ~WaveRun() override { runs.pop_back(); }

    static GameRoundService& Round() { return Services::GameRoundService(); }
    static EntityManager& Entities() { return *EntityManager::Instance(); }
    static void Set(CurrencyType type, float value) { Services::CurrenciesService().Set(type, value); }
};

struct Witness : IMessageObserver {
    std::set<CharacterEntity*> killed;  // foes
    double lastDeath = 0;
    int wavesWon = 0;

    Witness() { MessageRelay::Register<GameplayEvent>(this); }
    ~Witness() { MessageRelay::Unregister<GameplayEvent>(this); }
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override {
        // The comparison counts as 1 or 0, so each WaveEnd adds one.
        wavesWon += message == GameplayEvent::WaveEnd;
        if (message != GameplayEvent::OnCharacterKilled) return;
        auto [victim, isPathDone] = Signal<GameplayEvent::OnCharacterKilled>::Read(data);
        // The player's own troops die with the same message. They must change neither the number
        // of foes nor the time of the last death.
        if (!victim->IsEnemy()) return;
        killed.insert(victim);
        lastDeath = Time::Now();
    }
};

TEST_F(WaveRun, TwoWavesInARowAreAlike) {
    RunPlayer player("GREENS", level);
    player.Prepare();
    const BlueprintData& blueprint = RunPlayer::FirstBlueprint();
    // Exactly the price of one tower, so nothing is left over.
    Set(CurrencyType::Supply, static_cast<float>(blueprint.cost));
    BuildingEntity* tower = player.Build(blueprint, player.BestPlaces(blueprint.GetBuildingData()).front());
    ASSERT_TRUE(tower);
    HQEntity& hq = *Entities().GetHQEntity();

    std::set<CharacterEntity*> known;
    for (int wave : {0, 1}) {
        SCOPED_TRACE(wave);
        // A new one for each wave, so that its counts begin at zero.
        Witness witness;
        Set(CurrencyType::Supply, 0);
        // One grenadier, so that the headquarters' troops do a share of the damage, which is
        // checked below.
        Set(CurrencyType::Grenadier, 1);
        Set(CurrencyType::CommissarAnysia, 0);
        // Lowers the health before the wave, to show that HQDamage counts only what is lost during
        // it.
        hq.OverrideHP(hq.hp / 2, hq.maxHp);
        player.Game().SendWave();
        // Waits for the beginning first. Otherwise the next line would be satisfied at once,
        // before the wave has started.
        player.WaitUntil([] { return Round().isWaveInProgress; });
        player.WaitUntil([] { return !Round().isWaveInProgress; });
        EXPECT_EQ(witness.killed.size(), 3u);
        // Comes after the count, because merge moves the entries out of the witness. Foes that are
        // known already stay behind.
        known.merge(witness.killed);
        // Supply was set to 0 before the wave, so this is what the wave itself has paid.
        EXPECT_EQ(Services::CurrenciesService().Get(CurrencySpace::Live, CurrencyType::Supply), 24);
        EXPECT_EQ(Services::WaveScoreService().HQDamage(), 0) << "whatever it has lost before the wave";
        double quiet = Time::Now() - witness.lastDeath;
        EXPECT_GT(quiet, 1.3);
        EXPECT_LT(quiet, 2.7) << "after the last foe, or up to a second later after the end of its swarm";

        // A wave that never reached the headquarters has made the foes tougher.
        float bySlugs = tower->GetChildLiveStat("Eminus_M4_slug", LiveStatType::DamageDone).valueThisWave;
        float byTroops =
            hq.GetChildLiveStat("F1T_ProtectorM2_Grenadier", LiveStatType::DamageDone).valueThisWave;
        EXPECT_GT(bySlugs, 0);
        EXPECT_GT(byTroops, 0);
        EXPECT_FLOAT_EQ(bySlugs, tower->GetDamageDoneThisWave());
        // The first wave has factor 1, the second one step of tension more: a multiplier of 10
        // would give 1.1.
        float bolder = 1 + GlobalSettingsData::Instance().generalSettings.tensionMultiplier *
                               static_cast<float>(wave) / 100;
        auto health = static_cast<float>(Database::Get<CharacterData>("F01").health);
        // Tower and troops together do just the health of three foes, so damage beyond a foe's
        // last point must not be counted. With 100 health and a factor of 1.1 that is 330.
        EXPECT_FLOAT_EQ(bySlugs + hq.GetDamageDoneThisWave(), 3 * health * bolder);
        player.WaitForTurn();
    }
    // One of the pool's four has rested.
    EXPECT_LE(known.size(), 4u);
}

TEST_F(WaveRun, StandsStillInAPause) {
    RunPlayer player("GREENS", level);
    player.Prepare();
    player.Game().SendWave();
    // Writes down where each foe stands. Two equal texts mean that nobody has moved, come or gone.
    auto passed = [&] {
        std::string state;
        for (CharacterEntity* foe : Entities().EnemyCharacters()) {
            Vector3 place = foe->GetTransform().Position();
            state += fmt::format("{} {} ", place.x, place.z);
        }
        return state;
    };
    stage.Run(2.5f);
    // An effect that keeps adding supply. Without it the supply would stay the same in any case,
    // and its comparison would say nothing about the pause.
    auto drip = std::make_shared<GameEffectData>();
    ReadText(R"~("supply+1 every(1)")~", *drip);
    Services::GameEffectsService().AddEffect(std::make_shared<GameEffect>(nullptr, nullptr, drip));
    Entities().StopTheEntityUpdater();
    std::string before = passed();
    float supply = Services::CurrenciesService().Get(CurrencySpace::Live, CurrencyType::Supply);
    // Long enough for foes to walk and for the drip to pay, if either went on.
    stage.Run(10);
    EXPECT_EQ(passed(), before);
    EXPECT_EQ(Services::CurrenciesService().Get(CurrencySpace::Live, CurrencyType::Supply), supply);

    // Listens only from here on. It still has to count three deaths, so nobody may have died
    // earlier.
    Witness witness;
    Entities().StartTheEntityUpdater();
    stage.Run(0.5f);
    EXPECT_EQ(Entities().EnemyCharacters().size(), 3u);
    player.WaitUntil([] { return !Round().isWaveInProgress; });
    EXPECT_EQ(witness.killed.size(), 3u);
}

TEST_F(WaveRun, CanBeFollowedByEar) {
    RunPlayer player("GREENS", level);
    player.Prepare();
    std::vector<std::string> heard;
    AudioEventBase::Watch().OnEventPlayed += [&](const std::string& sound, bool) {
        // Keeps the first time of each sound only, as steps and deaths repeat.
        if (!std::ranges::count(heard, sound)) heard.push_back(sound);
    };
    player.Game().SendWave();
    stage.Run(1);
    // The tiny hit is made by hand, because the foes may never get as far as the headquarters, and
    // its sound is expected below.
    Entities().GetHQEntity()->ApplyDamage(1, nullptr, 1, true);
    player.WaitForTurn();
    // Other sounds may be among them, and the order doesn't matter.
    EXPECT_THAT(heard, testing::IsSupersetOf({"WaveStartSirenSound1", "Swarm_Steps", "HQDamagedSound1",
                                              "EnemyDeath1", "UI_Victory2"}));
}

TEST_F(WaveRun, TheEndOfTheRunIsHeardWhateverElseSounds) {
    // Changed before the player begins, so that the first wave is also the last of the regular
    // ones.
    run.regularWaveCount = 1;
    RunPlayer player("GREENS", level);
    player.Prepare();
    player.Game().SendWave();
    player.WaitUntil([] { return Round().isWaveInProgress; });
    player.WaitUntil([] { return !Round().isWaveInProgress; });
    EXPECT_TRUE(IsSounding(AudioID::UI_Victory));
    EXPECT_FALSE(IsSounding(AudioID::UI_Victory2)) << "that of a wave begins with the same notes";

    player.Prepare();  // he goes on endlessly
    stage.Run(6);
    player.Game().SendWave();
    player.WaitUntil([] { return !Entities().EnemyCharacters().empty(); });
    // These four are started first, so that the sound of defeat has to make itself heard among
    // them.
    for (const char* signal :
         {"WaveStartSirenSound1", "HQInDanger", "UIThreatLevelWarning1", "UIThreatIncomingSound1"})
        PlaySound(signal);
    HQEntity& hq = *Entities().GetHQEntity();
    hq.ApplyDamage(hq.hp / 2, nullptr, 1, false);
    // hp is read again here, so the second blow takes exactly what the first has left.
    hq.ApplyDamage(hq.hp, nullptr, 1, false);
    stage.Frames(3);
    EXPECT_TRUE(IsSounding(AudioID::UI_Defeat));
}

TEST_F(WaveRun, TellsWhoGotThrough) {
    RunPlayer player("GREENS", level);
    player.Prepare();
    player.Game().SendWave();
    player.WaitUntil([] { return Entities().EnemyCharacters().size() == 3; });
    HQEntity& hq = *Entities().GetHQEntity();
    // Copies the pointers, so that the numbers below keep meaning the same foes whatever happens
    // to the live list.
    std::vector<CharacterEntity*> foes(Entities().EnemyCharacters().begin(),
                                       Entities().EnemyCharacters().end());
    auto hit = [&](CharacterEntity* foe, float damage) { hq.ApplyDamage(damage, foe, 1, false); };
    hit(foes[0], 10);
    hit(foes[1], 30);
    hit(nullptr, 5);  // a price that the player paid himself
    std::vector<Breakthrough> arrived = Breakthroughs::OfWave();
    // Two foes of one kind from one entry make a single row: count 2, damage 10 + 30 = 40. The 5
    // without a foe behind it belongs to nobody and is left out.
    ASSERT_EQ(arrived.size(), 1u);
    EXPECT_EQ(arrived[0].foe, foes[0]->GetEntityType());
    EXPECT_EQ(std::pair(arrived[0].count, arrived[0].damage), std::pair(2, 40.0f));
    // A path is counted from the headquarters, so its last dot is where the foe came in.
    EXPECT_EQ(arrived[0].entry, foes[0]->path->LastDot().Pos);

    Transform& canvas = ViewManager::Instance().MainUICanvas().GetTransform();
    auto* recap = Template::Load("waveend/Recap")->Instantiate(&canvas)->Get<WaveRecapUI>();
    recap->InitializeWaveRecap({.Breakthroughs = arrived});
    EXPECT_EQ(recap->breakthroughsTotalText->Text(), "2");
    // The label uses the real minus sign, U+2212, and not a hyphen.
    EXPECT_EQ(recap->GetObject().GetInChildren<BreakthroughUI>(true)->damageLabel->Text(), "\u221240");

    hq.ApplyDamage(5000, foes[2], 1, false);
    // Of the 5000 only what was left counts. After 10 + 30 + 5 that was MaxHp - 45, and with the
    // 40 from before the row comes to MaxHp - 5.
    EXPECT_EQ(Breakthroughs::OfWave()[0].damage, hq.MaxHp() - 5) << "no more than there was";
}

TEST_F(WaveRun, IsLostWithTheHeadquarters) {
    RunPlayer player("GREENS", level);
    player.Prepare();
    // One wave is passed first, so the round index stands at 1 when the lost wave begins.
    player.SkipWave();
    player.Prepare();
    Witness witness;
    player.Game().SendWave();
    player.WaitUntil([] { return !Entities().EnemyCharacters().empty(); });
    Entities().GetHQEntity()->Dead(nullptr, false);
    player.WaitUntil([] { return !Round().isWaveInProgress; });
    // Still 1: a lost wave doesn't move the run on, and no WaveEnd may be told for it.
    EXPECT_EQ(Round().roundIndex, 1);
    EXPECT_EQ(witness.wavesWon, 0);
}

TEST_F(WaveRun, CanBeLeftInTheMiddle) {
    // Gives the run an effect on all units, so that there is something to clear away when it is
    // left.
    run.regularModeSkills = {std::string("SwarmGrows")};
    RunPlayer player("GREENS", level);
    player.Prepare();
    player.Game().SendWave();
    stage.Run(1.5f);
    EXPECT_TRUE(Round().isWaveInProgress);
    auto effectsOnUnits = [] {
        return std::ranges::count_if(Services::GameEffectsService().AllEffects(), [](auto& effect) {
            return effect->data->gameEffectTarget == GameEffectTarget::AllCharacters;
        });
    };
    EXPECT_GT(effectsOnUnits(), 0);
    Services::GamePlayContextService().LeaveRun(false);
    // The effects must be gone at once, without a frame in between. The units are given five more
    // seconds, in which the rest of the swarm must not appear either.
    EXPECT_EQ(effectsOnUnits(), 0);
    EXPECT_FALSE(Round().isWaveInProgress);
    stage.Run(5);
    EXPECT_TRUE(Entities().Characters().empty());
}

TEST_F(WaveRun, TowersAreBuiltImprovedAndSoldByKeyAndPointer) {
    PointerPlayer player("GREENS", level);
    player.run.Prepare();
    player.ShowWholeBoard();
    Set(CurrencyType::Supply, 200);
    // A frame after each half, so that the game sees the key go down and come up again.
    auto press = [&](Key key) {
        Input::Tell(key, true);
        stage.Frames(1);
        Input::Tell(key, false);
        stage.Frames(1);
    };
    auto supply = [] { return Services::CurrenciesService().Get(CurrencySpace::Live, CurrencyType::Supply); };

    const BlueprintData& blueprint = RunPlayer::FirstBlueprint();
    GlobalizedTilePos place = player.run.BestPlaces(blueprint.GetBuildingData()).front();
    TileBasement& tile = *ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(place);
    press(Key::Digit1);
    stage.Run(1);  // the view goes there
    player.PointAt(tile.Transform().Position());
    // The first click only shows the tower: there is a preview, but the tile is still free and
    // nothing is paid. The second one builds it.
    player.Click(0);
    stage.Frames(3);
    EXPECT_TRUE(tile.entityPreview);
    EXPECT_TRUE(tile.IsFree());
    player.Click(0);
    stage.Frames(6);
    EXPECT_FALSE(tile.IsFree());
    float left = 200 - static_cast<float>(blueprint.cost);
    EXPECT_EQ(supply(), left);
    // A cast to a reference throws if something other than a building stands there, so the test
    // ends here instead of going on with it.
    auto& tower = dynamic_cast<BuildingEntity&>(*tile.entity);
    press(Key::U);
    left -= tower.Option(0, 0)->Cost();
    EXPECT_EQ(supply(), left);
    // Asked after the upgrade, which may count in the price, and before the sale, after which the
    // tower is gone.
    const float price = tower.GetSellPrice();
    press(Key::X);
    EXPECT_TRUE(tile.IsFree());
    EXPECT_EQ(supply(), left + price);
}

TEST(WaveRuns, BeginAndGoOnWithTheirWeaponsReady) {
    Stage stage;
    // The first pass begins a run by its id. After the restart, the empty id goes on with that
    // same run.
    for (const char* gameId : {"GREENS", ""}) {
        RunPlayer player(gameId);
        player.Prepare();
        for (auto& slot : EntityManager::Instance()->GetHQEntity()->weaponSlots)
            EXPECT_TRUE(slot->weapon->weaponIsReady);
        stage.Restart();
    }
}

// What the next wave consists of.
static std::string NextWave() {
    // roundIndex counts the waves that are over, so the next one has the number above it.
    int32_t wave = Services::GameRoundService().roundIndex + 1;
    int32_t score = GlobalSettingsData::Instance().generalSettings.GetInvasionScore(wave);
    std::string bought;
    // Asks for the swarms without sending them, so looking ahead doesn't need a fight.
    for (auto& swarm : Services::EnemySwarmService().GetEnemySwarmsInAdvance(score)) {
        bought +=
            fmt::format("{} on {}, {} s; ", swarm.data->characterId, swarm.pathIndexes.front(), swarm.delay);
    }
    return bought;
}

// What 40 waves buy, on a board that grows: played in one go, and closed before each wave.
TEST(WaveRuns, BuyTheSameForTheSameGameId) {
    auto play = [](bool closeBeforeEach) {
        Stage stage;
        // An optional, so that the player can be replaced after a restart while the stage stays.
        std::optional<RunPlayer> player(std::in_place, "GREENS");
        std::vector<std::string> waves;
        for (int wave = 1; wave <= 40; wave++) {
            player->Prepare();
            if (closeBeforeEach) {
                // Closes the game with the wave still to come; the empty id then takes up the run
                // where it was. What NextWave names must come out the same as without the break.
                stage.Restart();
                player.emplace("");
                player->Prepare();
            }
            waves.push_back(NextWave());
            // The waves are not fought, so only what they buy is compared and not how they end.
            player->SkipWave();
        }
        return waves;
    };
    std::vector<std::string> first = play(false);
    // Repeats the plain run first. If this already differed, the comparison with the interrupted
    // run would prove nothing.
    EXPECT_EQ(play(false), first);
    EXPECT_EQ(play(true), first);
}

// Two runs of one GAME ID, the second begun after the headquarters of the first has fallen.
TEST(WaveRuns, LeaveNothingToTheNextOne) {
    constexpr int32_t withNests = 3;
    Stage stage;
    RunPlayer player("GREENS", withNests);
    std::vector<std::string> rounds[2];
    // Both runs share one stage and one player without a restart, so whatever the first one leaves
    // behind reaches the second.
    for (auto& run : rounds) {
        for (int wave = 1; wave <= 12; wave++) {
            player.Prepare();
            size_t zones = ZoneManager::Instance()->GetAllZones().size();
            size_t effects = Services::GameEffectsService().AllEffects().size();
            float supply = Services::CurrenciesService().Get(CurrencySpace::Live, CurrencyType::Supply);
            // Zones, effects and supply stand beside the swarms, so that leftovers show even where
            // they don't change what the wave buys.
            run.push_back(
                fmt::format("{} zones, {} effects, {} supply: {}", zones, effects, supply, NextWave()));
            // Only the first two waves are fought, with a tower built before each. The other ten
            // are skipped, which still lets the board and the purchases grow.
            if (wave > 2) {
                player.SkipWave();
                continue;
            }
            const BlueprintData& blueprint = RunPlayer::FirstBlueprint();
            player.Build(blueprint, player.BestPlaces(blueprint.GetBuildingData()).front());
            player.Fight();
        }
        player.Prepare();
        // The first run has to end in defeat, so that the next Prepare begins the second one.
        player.Lose();
    }
    EXPECT_EQ(rounds[1], rounds[0]);
}

}  // namespace
}  // namespace keepfront
