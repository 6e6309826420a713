/*
 * Plays whole runs by script and compares what they leave behind. The first test plays the same
 * five rounds three times, twice straight through and once with a restart after each round, and
 * wants the same log from all three. The second counts what exists once a run is prepared and
 * wants the same counts after a defeat and after leaving in the middle of a wave. The last steps
 * past the final regular wave and wants endless mode and the round index to outlast a restart.
 */
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/RunData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/GameRoundService.h"
#include "game/meta/ProgressDataService.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/BundleCard.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffectsService.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"
#include "tools/ScriptedHands.h"

namespace keepfront {
namespace {

// Plays five rounds by script, and notes all that chance has given.
struct FiveRounds {
    Stage stage;
    std::optional<RunPlayer> player;
    std::vector<std::string> log;

    // Replaces the player, so the reward setting and the listener have to be put on the new one's
    // hands each time. The listener keeps `this`, so the object must stay where it is while it
    // plays.
    void Begin(const char* gameId) {
        player.emplace(gameId);
        player->Game().takesRewards = true;
        player->Game().onOffer.Add([this](const BundleKit& kit) {
            std::string cards;
            for (const BundleCard& card : kit.Cards) {
                for (const BundleCardItem& item : card.items)
                    cards += fmt::format("{} {} {}{}, ", item.quantity, NameOf(item.rewardType),
                                         item.blueprintData ? item.blueprintData->name : "",
                                         item.skillData ? item.skillData->name : "");
                cards += "or ";
            }
            log.push_back("offers " + cards);
        });
    }

    void NoteMoney() {
        CurrenciesService& money = Services::CurrenciesService();
        log.push_back(fmt::format("{} supply, {} reconnaissance, {} tech",
                                  money.Get(CurrencySpace::Live, CurrencyType::Supply),
                                  money.Get(CurrencySpace::Live, CurrencyType::Reconnaissance),
                                  money.Get(CurrencySpace::Live, CurrencyType::Tech)));
    }

    // Returns the offers mixed with two money notes a round, ten in all, in the order they
    // happened.
    std::vector<std::string> Play(bool isClosedAfterEach) {
        Begin("GREENS");
        for (int round = 0; round < 5; round++) {
            player->Prepare();
            if (round == 0)
                Services::CurrenciesService().Set(CurrencyType::Supply, 300);  // a save rounds halves
            for (const char* id : {"D2_09", "D2_10"}) {  // pay on each third round, and on each fourth kill
                const SkillData& paying = SkillData::ResourceLoad(id);
                // The doctrines are gained in the first round alone; when the game is closed after
                // each round, the later ones have to get them from the save.
                if (round > 0) break;
                Services::SkillService().AddProposedDoctrine(&paying);
                Services::SkillService().GainDoctrine(paying);
            }
            NoteMoney();
            const BlueprintData& blueprint = RunPlayer::FirstBlueprint();
            player->Build(blueprint, player->BestPlaces(blueprint.GetBuildingData()).front());
            EXPECT_TRUE(player->Fight());
            NoteMoney();
            // Without closing, the same player goes on; otherwise the stage restarts first and
            // only then a new player takes the old one's place.
            if (!isClosedAfterEach) continue;
            stage.Restart();
            Begin("");
        }
        return log;
    }
};

TEST(WholeRun, IsTheSameWheneverItIsClosed) {
    std::vector<std::string> first = FiveRounds().Play(false);
    // An uneven repeat fails here already, so a failure of the next line alone points to something
    // lost between closing and opening.
    EXPECT_EQ(FiveRounds().Play(false), first);
    EXPECT_EQ(FiveRounds().Play(true), first);
}

// What a run has brought along so far.
static std::string Traces() {
    EntityManager& entities = *EntityManager::Instance();
    return fmt::format("{} effects, {} routines, {} buildings, {} characters, {} zones, {} cards, {}",
                       Services::GameEffectsService().AllEffects().size(), Routines::Count(),
                       entities.Buildings().size(), entities.Characters().size(),
                       ZoneManager::Instance()->GetAllZones().size(),
                       Services::BlueprintsService().Blueprints().size(),
                       Services::CurrenciesService().Get(CurrencySpace::Live, CurrencyType::Supply));
}

TEST(WholeRun, LeavesNothingToTheNextOne) {
    Stage stage;
    RunPlayer player("GREENS");
    player.Prepare();
    // The same span passes before each count, so that routines started by the preparation have
    // come equally far.
    stage.Run(5);
    const std::string fresh = Traces();

    player.Lose();
    player.Prepare();
    stage.Run(5);
    EXPECT_EQ(Traces(), fresh) << "tried again";

    const BlueprintData& blueprint = RunPlayer::FirstBlueprint();
    ASSERT_TRUE(player.Build(blueprint, player.BestPlaces(blueprint.GetBuildingData()).front()));
    player.Game().SendWave();
    player.WaitUntil([] { return !EntityManager::Instance()->EnemyCharacters().empty(); });
    player.Take(blueprint);
    Services::ProgressDataService().Clean();
    Routines::Start(Services::GamePlayContextService().ReturnToMainMenu(false));
    // No frame has run since the routine was started, so the characters have to be gone by the
    // time Start returns.
    EXPECT_TRUE(EntityManager::Instance()->Characters().empty());
    player.Prepare();
    stage.Run(5);
    EXPECT_EQ(Traces(), fresh) << "left in the middle of a wave";
}

// Whoever has won may go on.
TEST(WholeRun, GoesOnEndlessly) {
    Stage stage;
    RunPlayer player("GREENS");
    player.Prepare();
    GameRoundService& round = Services::GameRoundService();
    int32_t last = round.RunData().regularWaveCount;
    // The index counts from zero: with 20 regular waves it is set to 19, the last of them, and
    // skipping that wave brings it to 20.
    round.roundIndex = last - 1;
    player.SkipWave();
    EXPECT_TRUE(round.isEndlessMode);
    EXPECT_EQ(round.roundIndex, last);
    EXPECT_FALSE(Services::ProgressDataService().ProgressSaveData().MarkAsExpired);
    stage.Restart();
    RunPlayer again("");
    again.Prepare();
    // Asked for anew, as `round` was taken before the restart; `last` is a plain number and still
    // holds.
    EXPECT_TRUE(Services::GameRoundService().isEndlessMode);
    EXPECT_EQ(Services::GameRoundService().roundIndex, last);
}

}  // namespace
}  // namespace keepfront
