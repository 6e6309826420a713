/*
 * Plays whole runs with a scripted player and compares what is kept of them: highscores, points,
 * kills, achievement progress and the conditions of unlockables. The tests share one pattern:
 * fight up to a known state, take it down as numbers or text, then end, leave or interrupt the run
 * and look again. The fixture owns the stage and the player, and counts enemy deaths from the
 * game's own messages as a second source beside the saved numbers. After a restart of the stage a
 * new player must be started before anything is played.
 */
#include "framework/save/SaveSystem.h"
#include "game/Services.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/settings/RunData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/flow/Breakthroughs.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/Views.h"
#include "game/flow/WaveScoreService.h"
#include "game/flow/run/GameOverViewData.h"
#include "game/meta/HighscoreService.h"
#include "game/meta/ProgressDataService.h"
#include "game/meta/SettingsDataService.h"
#include "game/meta/WaveScoreSaveComponent.h"
#include "game/meta/achievements/AchievementProgressSaveComponent.h"
#include "game/meta/unlockables/UnlockablesSaveComponent.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "game/saved/ProgressSaveComponent.h"
#include "tests/Stage.h"
#include "tests/framework/FaultyDisk.h"
#include "tools/RunPlayer.h"
#include "tools/ScriptedHands.h"

#include <numeric>

namespace keepfront {
namespace {

// What stands in the books, beside what has been earned.
struct Earned : testing::Test, IMessageObserver {
    // Start gives it to the player and Highscores asks for the same one, so both speak of the same
    // book.
    static constexpr int32_t difficulty = 2;  // the first that is scored

    // Declared before the player, so it is built first and destroyed last.
    Stage stage;
    // Optional, so that Start can destroy the old player and build another in its place.
    std::optional<RunPlayer> player;
    // Restart doesn't reset it. A test that compares it with saved kills has to set it to 0
    // itself, once it has kills that were rolled back.
    int32_t kills = 0;  // that were seen

    void SetUp() override { Start("GREENS"); }
    // Registers for the messages here and not in SetUp, so that it happens again with each new
    // player after a restart.
    void Start(const std::string& gameId) {
        player.emplace(gameId, difficulty);
        MessageRelay::Register<GameplayEvent>(this);
    }
    // The stage goes first, because the new player has to begin on the restarted one.
    void Restart() {
        stage.Restart();
        Start("");
    }
    // Allies send the same message. The bool adds 1 for an enemy and 0 for anyone else.
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override {
        if (message != GameplayEvent::OnCharacterKilled) return;
        auto [victim, isPathDone] = Signal<GameplayEvent::OnCharacterKilled>::Read(data);
        kills += victim->IsEnemy();
    }

    // A failed ASSERT leaves only this helper, not the test that called it.
    void Build() {
        const BlueprintData& blueprint = RunPlayer::FirstBlueprint();
        ASSERT_TRUE(player->Build(blueprint, player->BestPlaces(blueprint.GetBuildingData()).front()));
    }
    // Needs a wave that runs or is about to. Without the first wait the second would be content
    // before the wave has even begun.
    void WaitForTheEnd() {
        player->WaitUntil([] { return Services::GameRoundService().isWaveInProgress; });
        player->WaitUntil([] { return !Services::GameRoundService().isWaveInProgress; });
        player->Game().SetEnabled(false);  // it would choose at once
        player->WaitUntil([] { return Views::IsOpen(ViewId::GameOverView); });
    }
    // Works in a running wave and between waves: the mark is set in both cases, and a wave is sent
    // only if none is in progress.
    void Win() {
        Services::GameRoundService().PutCurrentIndexToLastIndex = true;
        if (!Services::GameRoundService().isWaveInProgress) player->Game().SendWave();
        WaitForTheEnd();
    }
    // The headquarters falls by a direct call, so the loss doesn't depend on how strong the foes
    // are. The player is switched off before any further wait, otherwise it could answer the end
    // before the test sees it.
    void Lose() {
        if (!Services::GameRoundService().isWaveInProgress) player->Game().SendWave();
        player->WaitUntil([] { return Services::GameRoundService().isWaveInProgress; });
        EntityManager::Instance()->GetHQEntity()->Dead(nullptr, false);
        player->Game().SetEnabled(false);
        player->WaitUntil([] { return Views::IsOpen(ViewId::GameOverView); });
    }
    // Only to be called while the view has its data, as the pointer is followed unchecked.
    static GameOverViewDataIn& End() { return *Views::Data<GameOverViewDataIn>(ViewId::GameOverView); }
    // The callback is copied before the view closes, so nothing is read from its data afterwards.
    // The player is switched on last, when the choice has been made.
    void Answer(WindowCloseType answer) {
        auto choose = End().OnGameOverViewClose;
        Views::Close(ViewId::GameOverView);
        choose({answer});
        player->Game().SetEnabled(true);
    }

    // Rounded to whole points, so that the tests can compare totals with == and find them among
    // the highscores.
    static float Total() { return std::nearbyint(Services::WaveScoreService().TotalScore()); }
    static std::vector<HighScore> Highscores() {
        return Services::HighscoreService().GetHighscoreForDifficulty(difficulty);
    }
    // Counts exact matches. Runs in one test can end with equal points, so the tests compare this
    // count before and after instead of expecting 1.
    static int64_t Entries(float score) { return std::ranges::count(Highscores(), score, &HighScore::Score); }
    // Gives the live data, not a copy: a test adds points through it.
    static WaveScoreSaveData& Score() {
        return SaveSystem::GetComponent<WaveScoreSaveComponent>()->SaveData();
    }
    // Tiers with 2, 1 and 0 kills give 3.
    static int32_t SavedKills() {
        auto& tiers = Score().EnemiesKilledPerTier;
        return std::accumulate(tiers.begin(), tiers.end(), 0);
    }
    // All that counts towards something new, and towards achievements.
    static std::string Books() {
        // One text for everything, so a single comparison notices any change and a failure prints
        // both states.
        std::string books =
            WriteText(SaveSystem::GetComponent<AchievementProgressSaveComponent>()->SaveData().deadUnits);
        for (auto& [key, entity] :
             SaveSystem::GetComponent<UnlockablesSaveComponent>()->SaveData().LockedEntities) {
            for (auto& [id, condition] : entity.UnlockableConditionsSD)
                books += fmt::format("\n{} {}: {}", key, id, static_cast<float>(condition->Progression));
        }
        return books;
    }
};

// Books with the state of the run before it. Of the buildings only the number is told, not which
// they are or where they stand.
static std::string Everything() {
    return fmt::format("round {}, {} buildings, {} points, {} killed, {}",
                       Services::GameRoundService().roundIndex, EntityManager::Instance()->Buildings().size(),
                       Earned::Total(), Earned::SavedKills(), Earned::Books());
}

TEST_F(Earned, ALostRunIsInTheBookHoweverItsEndIsClosed) {
    // All four passes use the same stage, so the book grows by one entry each time and is measured
    // against its size at the start of the pass.
    for (auto answer :
         {WindowCloseType::Unknown, WindowCloseType::Return, WindowCloseType::Retry, WindowCloseType::Quit}) {
        SCOPED_TRACE(static_cast<int>(answer));
        size_t before = Highscores().size();
        player->Prepare();
        Build();
        ASSERT_TRUE(player->Fight());
        player->Prepare();
        // Read between the won wave and the lost one, as this is what the run must end with.
        const float total = Total();
        ASSERT_GT(total, 0);
        const int64_t known = Entries(total);
        // Kept from before the fall, since the end lists buildings by their data and the entity is
        // about to die.
        const BuildingData* hq = EntityManager::Instance()->GetHQEntity()->data;
        Lose();
        EXPECT_EQ(Total(), total) << "a lost wave doesn't count";
        EXPECT_EQ(std::ranges::count(End().Buildings, hq, &BuildingFigures::building), 1)
            << "it has fallen, but it has fought";
        // Unknown stands for no answer at all: the game is restarted at once with the view still
        // open. The others are answered and get some time to act.
        if (answer != WindowCloseType::Unknown) Answer(answer);
        stage.Run(answer == WindowCloseType::Unknown ? 0 : 3);
        Restart();
        player->WaitForTurn();
        ASSERT_EQ(Highscores().size(), before + 1);
        EXPECT_EQ(Entries(total), known + 1);
        EXPECT_EQ(Services::GameRoundService().roundIndex, 0);
    }
}

TEST_F(Earned, AVictoryCountsItsLastWaveAndHasOneEntryAlsoWhenItGoesOn) {
    player->Prepare();
    Build();
    // A reference to the living collection, so the wait below sees it fill.
    auto& foes = EntityManager::Instance()->EnemyCharacters();
    player->Game().SendWave();
    player->WaitUntil([&] { return !foes.empty(); });
    // A hit of 7 in the name of the first foe makes sure that the wave has a breakthrough to tell
    // of.
    EntityManager::Instance()->GetHQEntity()->ApplyDamage(7, *foes.begin(), 1, false);
    Win();
    const size_t arrived = Breakthroughs::OfWave().size();
    EXPECT_GT(arrived, 0u);
    const float total = Total();
    EXPECT_GT(total, 0);
    // The last wave was won by the time the end opened, so its kills must be among the saved ones.
    EXPECT_EQ(SavedKills(), kills) << "once each";
    ASSERT_EQ(Highscores().size(), 1u);
    EXPECT_EQ(Highscores()[0].Score, total);
    EXPECT_FALSE(Highscores()[0].Endless);

    Answer(WindowCloseType::Continue);
    // Answer has switched the player on, and it would take the crates before they can be looked
    // at.
    player->Game().SetEnabled(false);
    player->WaitUntil([] { return Views::IsOpen(ViewId::WaveEndView); });
    const int32_t last = Services::GameRoundService().RunData().regularWaveCount;
    // First in the running game, then after a restart. In the first pass the view is open already;
    // in the second it has to open again by itself, and the flag remembers that it did.
    for (bool isClosed : {false, true}) {
        if (isClosed) Restart();
        bool isOffered = !isClosed;
        player->WaitUntil([&] {
            isOffered |= Views::IsOpen(ViewId::WaveEndView);
            return isOffered;
        });
        EXPECT_TRUE(Services::GameRoundService().isEndlessMode);
        EXPECT_EQ(Services::GameRoundService().roundIndex, last);
        EXPECT_EQ(Breakthroughs::OfWave().size(), arrived) << "who got through is told again";
    }
    player->Prepare();
    EXPECT_EQ(Total(), total);
    EXPECT_EQ(Services::GameRoundService().roundIndex, last);
    // Once the crates are taken, another restart must not lead back to the wave before them.
    stage.Restart();
    Start("");
    player->Prepare();
    EXPECT_EQ(Services::GameRoundService().roundIndex, last) << "the crates were taken";

    // Makes the endless score differ from that of the victory. With 300 points at the victory the
    // one entry must now say 400, as the lost wave adds nothing; a second entry would show in the
    // size.
    Score().TotalScore += 100;
    Lose();
    ASSERT_EQ(Highscores().size(), 1u);
    EXPECT_EQ(Highscores()[0].Score, total + 100);
    EXPECT_TRUE(Highscores()[0].Endless);
}

TEST_F(Earned, TheFirstEndlessCratesAreLikeAllOthers) {
    player->Prepare();
    Build();
    Win();
    Answer(WindowCloseType::Continue);
    player->Game().SetEnabled(false);
    player->WaitUntil([] { return Views::IsOpen(ViewId::WaveEndView); });
    EntityManager& entities = *EntityManager::Instance();
    for (const BuildingEntity* one : entities.Buildings())
        EXPECT_FALSE(one->IsCancellable()) << one->buildingType << " has fought";
    // Chosen while the crates are open. Taking them and preparing the next wave must leave it
    // alone.
    entities.SetSpeedMultiplier(2);
    player->Game().SetEnabled(true);
    player->Prepare();
    EXPECT_EQ(entities.SpeedMultiplierIndex(), 2) << "he has chosen it there";
}

// Also when he has left a wave, and fights it again.
TEST_F(Earned, TheEndTellsWhoGotThroughInAllWaves) {
    // Adds up damage and not entries, because several hits by one kind of foe may share an entry.
    auto sum = [](const std::vector<Breakthrough>& arrived) {
        float damage = 0;
        for (const Breakthrough& one : arrived) damage += one.damage;
        return damage;
    };
    // Leaves the wave running, so each caller decides how it ends.
    auto letOneThrough = [&] {
        player->Prepare();
        player->Game().SendWave();
        auto& foes = EntityManager::Instance()->EnemyCharacters();
        player->WaitUntil([&] { return !foes.empty(); });
        EntityManager::Instance()->GetHQEntity()->ApplyDamage(7, *foes.begin(), 1, false);
    };
    letOneThrough();
    player->WaitUntil([] { return !Services::GameRoundService().isWaveInProgress; });
    // At least 7, as real foes may get through as well before this wave is over.
    const float first = sum(Breakthroughs::OfWave());
    EXPECT_GE(first, 7);
    // This wave is broken off by the restart and fought again. Its first 7 must be forgotten: the
    // wave tells 7 and not 14, and the end adds just one 7 to the first wave.
    letOneThrough();
    Restart();
    letOneThrough();
    Lose();
    EXPECT_EQ(sum(Breakthroughs::OfWave()), 7);
    EXPECT_EQ(sum(End().Breakthroughs), first + 7);
    // insert reports false for a name that is already there, so each kind of foe may appear once
    // in the sum of all waves.
    std::set<std::string> kinds;
    for (const Breakthrough& one : End().Breakthroughs)
        EXPECT_TRUE(kinds.insert(one.foe).second) << one.foe << " came from two entries";
}

// In the moment after a wave, and among its crates.
TEST_F(Earned, WhoeverGivesUpKeepsTheScoreOfEachWaveThatHeHasWon) {
    for (bool isAmongTheCrates : {false, true}) {
        SCOPED_TRACE(isAmongTheCrates);
        player->Prepare();
        Build();
        float sum = 0;
        // The first wave is won and its crates taken. The second leaves the loop right after its
        // score is read, with the player still switched off.
        for (int wave = 0; wave < 2; wave++) {
            player->Game().SetEnabled(false);
            player->Game().SendWave();
            player->WaitUntil([] { return Services::GameRoundService().isWaveInProgress; });
            player->WaitUntil([] { return !Services::GameRoundService().isWaveInProgress; });
            if (wave == 0 || isAmongTheCrates)
                player->WaitUntil([] { return Views::IsOpen(ViewId::WaveEndView); });
            // Asked for explicitly, so that the score read next includes the wave just fought,
            // also when its crates are not open yet.
            Services::WaveScoreService().RequestScoreCalculation();
            sum += Services::WaveScoreService().CurrentWaveScore;
            if (wave > 0) break;
            player->Game().SetEnabled(true);
            player->Prepare();
        }
        // Taken before giving up, so an equal score from the first pass isn't mistaken for the new
        // entry.
        const int64_t known = Entries(sum);
        Services::GamePlayContextService().GiveUp();
        player->WaitUntil([] { return Views::IsOpen(ViewId::GameOverView); });
        EXPECT_GT(sum, 0);
        EXPECT_EQ(Total(), sum);
        EXPECT_EQ(Entries(sum), known + 1);
        for (auto& one : End().Buildings)
            EXPECT_EQ(one.damage, 0) << "nobody has fought in the wave that he gives up";
        // Begins a new run on the same stage, which the second pass then plays.
        Answer(WindowCloseType::Retry);
        player->WaitForTurn();
        EXPECT_EQ(Total(), 0);
    }
}

// By the menu, and by closing the game.
TEST_F(Earned, AWaveThatIsLeftAndFoughtAgainCountsOnce) {
    player->Prepare();
    Build();
    player->Fight();
    player->Prepare();
    // Lets pending writes finish, so that the state noted here is also the one on the disk.
    stage.Run(2);
    const std::string before = Books();
    const int32_t killed = SavedKills();
    ASSERT_EQ(killed, kills);
    // Passes 0, 2 and 4 leave by the menu, 1 and 3 by a restart, so each way also follows the
    // other.
    for (int time = 0; time < 5; time++) {
        SCOPED_TRACE(time);
        Build();
        kills = 0;
        player->Game().SendWave();
        player->WaitUntil([this] { return kills == 3; });
        stage.Run(2);  // whatever wants to be written is
        // If the broken wave had changed nothing, the comparison after the return would prove
        // nothing.
        EXPECT_NE(Books(), before);
        if (time % 2 == 0) {
            // Unlike kills and progress, a foe that was seen must survive the return, and be
            // listed once even after several passes.
            ProgressSaveComponent::See(&ProgressSaveData::SeenFoes, "met");
            Routines::Start(Services::GamePlayContextService().ReturnToMainMenu(true));
            player->WaitUntil([] { return !Services::GameRoundService().isWaveInProgress; });
            EXPECT_EQ(std::ranges::count(ProgressSaveComponent::Run().SeenFoes, "met"), 1)
                << "whoever leaves to look a foe up finds it";
        } else {
            Restart();
        }
        player->Prepare();
        EXPECT_EQ(Books(), before);
        EXPECT_EQ(SavedKills(), killed);
        // The building put up in this pass goes with the wave. If it stayed, the number would grow
        // from pass to pass.
        EXPECT_EQ(EntityManager::Instance()->Buildings().size(), 2u);
    }
    // Forgets the waves that were left, so that only the one fought to its end is added.
    kills = 0;
    player->Fight();
    EXPECT_EQ(SavedKills(), killed + kills);
}

// The disk takes nothing more, or a few more files.
TEST_F(Earned, AFullDiskCostsWholeWaves) {
    player->Prepare();
    Build();
    player->Fight();
    player->Prepare();
    stage.Run(2);
    const std::string before = Everything();
    // Each pass must end where it began, so one description serves them all.
    for (int changes : {0, 7, 20}) {
        SCOPED_TRACE(changes);
        {
            // Two waves are played while the disk gives out after the given number of changes.
            // Wherever that falls, the run must come back to the last whole state and not to a
            // mixture.
            FaultyDisk full(changes);
            for (int wave = 0; wave < 2; wave++) {
                player->Fight();
                player->Prepare();
            }
            stage.Run(2);
            // The game itself has moved on, so the return to the old state comes from the disk.
            EXPECT_NE(Everything(), before);
            FaultyDisk::Stop();
            stage.Restart();
        }
        Start("");
        player->Prepare();
        EXPECT_EQ(Everything(), before);
    }
}

// Never restarts, so the refused state can only come from the running game.
TEST_F(Earned, WhatAFullDiskRefusesWaitsForThePlayerInTheMenu) {
    player->Prepare();
    Build();
    // Refuses from the first change on and stays in force to the end of the test.
    FaultyDisk full(0);
    player->Fight();
    player->Prepare();
    const std::string before = Everything();
    // Twice, to show that coming back once doesn't use up what is waiting.
    for (int time = 0; time < 2; time++) {
        Build();
        kills = 0;
        player->Game().SendWave();
        player->WaitUntil([this] { return kills == 3; });
        Routines::Start(Services::GamePlayContextService().ReturnToMainMenu(true));
        player->WaitUntil([] { return !Services::GameRoundService().isWaveInProgress; });
        player->Prepare();
        EXPECT_EQ(Everything(), before);
    }
}

// The ways a run can be decided. They differ in whether a wave is running, whether crates are open
// and whether the run was won before.
ENUM(Decision, Fallen, GivenUp, GivenUpAmongTheCrates, GivenUpAfterAVictory, Won)

// The player closes the game in the very moment, comes back to his end, closes it there, and begins another
// run.
TEST_F(Earned, WhatIsDecidedStaysDecidedAndCountsOnce) {
    for (auto& decision : EnumItems<Decision>()) {
        SCOPED_TRACE(decision.name);
        player->Prepare();
        Build();
        ASSERT_TRUE(player->Fight());
        player->Prepare();
        const bool isWon = decision.value == Decision::Won,
                   isEndless = decision.value == Decision::GivenUpAfterAVictory;
        // This victory is counted here, before the numbers below are read, so only what giving up
        // adds is measured later.
        if (isEndless) {
            Win();
            Answer(WindowCloseType::Continue);
        }
        player->Game().SetEnabled(false);
        // Used only up to the restart. Afterwards the service is asked for again.
        GameRoundService& round = Services::GameRoundService();
        if (isEndless || decision.value == Decision::GivenUpAmongTheCrates) {
            if (!isEndless) player->Game().SendWave();
            player->WaitUntil([] { return Views::IsOpen(ViewId::WaveEndView); });
        } else if (decision.value != Decision::GivenUp) {
            // Also written as false when the run isn't to be won, so no mark is left from another
            // pass.
            round.PutCurrentIndexToLastIndex = isWon;
            player->Game().SendWave();
            player->WaitUntil([this] { return kills > 0; });
        }
        auto completed = [] { return Services::SettingsDataService().SettingsSaveData().completedGameCount; };
        // Read just before the decision: everything below is expected as a difference from these.
        const int32_t games = completed(), victories = Services::UnlockablesService().VictoryCount();
        const size_t scores = Highscores().size();
        if (isWon) {
            // The game is closed as soon as the victory is due in the saved data, without waiting
            // for the view of the end.
            player->WaitUntil([] { return Services::ProgressDataService().ProgressSaveData().IsVictoryDue; });
        } else if (decision.value == Decision::Fallen) {
            EntityManager::Instance()->GetHQEntity()->Dead(nullptr, false);
        } else {
            Services::GamePlayContextService().GiveUp();
        }
        const float total = Total();
        const int32_t killed = isWon ? kills : SavedKills(), wave = round.roundIndex;

        // The end must open by itself after the restart. The player is kept from answering, so
        // that it can be read first.
        Restart();
        player->Game().SetEnabled(false);
        player->WaitUntil([] { return Views::IsOpen(ViewId::GameOverView); });
        // The first pass reads the end. The second restarts once more, with a player that is
        // switched on and goes on to a new run. The counts are checked in both, so neither showing
        // nor closing the end may add to them.
        for (bool isSeen : {false, true}) {
            if (isSeen) {
                Restart();
                player->WaitForTurn();
                EXPECT_EQ(Services::GameRoundService().roundIndex, 0);
            } else {
                EXPECT_EQ(End().Win, isWon);
                EXPECT_EQ(End().RoundIndex, wave);
                EXPECT_EQ(Services::GameRoundService().isEndlessMode, isEndless);
                EXPECT_EQ(Total(), total);
                EXPECT_GE(SavedKills(), killed);
            }
            EXPECT_EQ(completed(), games + 1);
            // The bool adds 1 only for a win. A run given up after its victory was counted before.
            EXPECT_EQ(Services::UnlockablesService().VictoryCount(), victories + isWon);
            EXPECT_EQ(Highscores().size(), scores + !isEndless) << "a victory is in the book already";
            EXPECT_GT(Entries(total), 0);
        }
        // The next pass plays a new run, so its kills begin at 0 again.
        kills = 0;
    }
}

// What is kept a second time is of the same moment: killed before the end is written, the run comes to it
// again.
TEST_F(Earned, TheEndOfARunCountsOnceWhereverTheGameBreaksOff) {
    player->Prepare();
    Build();
    player->Fight();
    player->Prepare();
    stage.Run(2);
    const std::string before = Books();
    Build();
    player->Game().SendWave();
    player->WaitUntil([] { return Services::GameRoundService().isWaveInProgress; });
    EntityManager::Instance()->GetHQEntity()->Dead(nullptr, false);
    // Stops at the moment when the run is marked as over, to catch the disk between the marking
    // and whatever is written next.
    player->WaitUntil([] { return Services::ProgressDataService().ProgressSaveData().MarkAsExpired; });
    const std::string after = Books();
    EXPECT_NE(after, before);
    // Lies beside the stage's folder, so that renaming it back needs no copying.
    const std::filesystem::path killed = stage.folder.string() + "-killed";
    // Takes the files as they are now, as if the process had died here. The restart below may
    // still write, but only to the folder that is then thrown away.
    std::filesystem::copy(stage.folder, killed, std::filesystem::copy_options::recursive);
    stage.Restart();
    // Has to go first, since a folder with files in it can't be replaced by renaming.
    std::filesystem::remove_all(stage.folder);
    std::filesystem::rename(killed, stage.folder);
    Start("");
    player->Game().SetEnabled(false);
    player->WaitUntil([] { return Views::IsOpen(ViewId::GameOverView); });
    // Equal to the state after the end, neither lost nor counted a second time.
    EXPECT_EQ(Books(), after);
}

}  // namespace
}  // namespace keepfront
