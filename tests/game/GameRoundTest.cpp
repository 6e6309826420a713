/*
 * Drives the round service through whole games and checks three things: whether another wave may
 * start, which lines go to the log, and how much play time is saved. Each test creates a
 * BoardStage first and then reaches the services and settings through global accessors. What a
 * test writes there is shared state, not a local copy.
 */
#include "game/data/settings/GlobalSettingsData.h"
#include "game/flow/GameRoundService.h"
#include "game/meta/SettingsDataService.h"
#include "game/saved/ProgressSaveData.h"
#include "tests/game/BoardStage.h"

namespace keepfront {
namespace {

TEST(GameRound, ARunEndsWithItsLastWaveAndAnEndlessOneAtItsLimit) {
    BoardStage stage;
    RunData run;
    run.regularWaveCount = 5;
    GlobalSettingsData::Instance().SetRunData(&run);
    GameRoundService& round = Services::GameRoundService();
    struct Case {
        bool isEndless;
        int32_t limit, round;
        bool goesOn;
    };
    // With five regular waves, index 4 still starts and index 5 does not. An endless game ignores
    // the five: a limit of 0 means no limit, so even 500 goes on, while a limit of 40 lets 39
    // start and stops 40.
    for (const Case& one : {Case{false, 0, 4, true},
                            {false, 0, 5, false},
                            {true, 0, 500, true},
                            {true, 40, 39, true},
                            {true, 40, 40, false}}) {
        GlobalSettingsData::Instance().generalSettings.endlessWaveLimit = one.limit;
        round.isEndlessMode = one.isEndless;
        round.roundIndex = one.round;
        EXPECT_EQ(round.StartNewRound(), one.goesOn) << one.round << " of " << one.limit;
    }
    // The settings hold a pointer to a local variable, so they must let go of it before the test
    // returns.
    GlobalSettingsData::Instance().SetRunData(nullptr);
}

TEST(GameRound, TellsTheLogWhichRunItIs) {
    BoardStage stage;
    std::vector<std::string> lines;
    Log::OnLine() += [&](LogKind, const std::string& line, const Object*) { lines.push_back(line); };
    GlobalSettingsData::Instance().SetRunData(1);
    Services::ProgressDataService().ProgressSaveData().EncodedSeed = "NORTHS";
    // An argument of 0 begins a fresh game and 7 brings one back; the saved seed is the id in both
    // cases.
    Services::GameRoundService().StartNewGame(0);
    Services::GameRoundService().StartNewGame(7);
    EXPECT_EQ(lines, (std::vector<std::string>{"NEW GAME STARTED !", "GAME ID : NORTHS", "GAME RESTORED !",
                                               "GAME ID : NORTHS"}));
}

TEST(GameRound, AddsUpTheTimeThatIsPlayed) {
    BoardStage stage;
    auto played = [] { return Services::SettingsDataService().SettingsSaveData().cumulativePlayTime; };
    GlobalSettingsData::Instance().SetRunData(1);
    GameRoundService& round = Services::GameRoundService();
    stage.Run(100);  // on the title
    for (int32_t run : {1, 2}) {
        round.StartNewGame(0);
        stage.Run(12.4f);
        round.GameOver();
        // Two runs make 24.8, which is saved as 24, and the 100 spent on the title add nothing.
        EXPECT_EQ(played(), 12 * run);
    }
}

}  // namespace
}  // namespace keepfront
