/*
 * Tests the cheat panel, the debug view and the benchmark handler, first in parts and then by
 * playing a run through the interface. One test builds cheats directly and checks what reaches
 * their callback and what stays in Preferences. The Tools fixture drives the whole game with
 * FingerPlayer: Begin must come first, since Row and Press look inside a panel that F1 opens only
 * once a run has begun. What the presses achieved is then read from the game's services.
 */
#include "device/devtools/BuilderTools.h"
#include "dormant/util/BenchmarkHandler.h"
#include "engine/input/Input.h"
#include "game/Services.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/UpdateHandler.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"
#include "tests/Stage.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"

#include <gmock/gmock.h>

namespace keepfront {
namespace {

using testing::ElementsAre;
using Player = FingerPlayer;

TEST(Cheat, ASettingKeepsItsValuesAndATriggerForgetsThem) {
    Stage stage;
    std::vector<std::string> applied;
    using Colours = Cheat<BoolParameter, StringListParameter>;
    // Each call makes a cheat of the same name, so a later one finds in Preferences what an
    // earlier one stored, as after a restart.
    auto colours = [&](std::vector<std::string> options) {
        return std::make_unique<Colours>(
            "SKY_COLOURS",
            [&](auto& isOn, auto& colour) {
                applied.push_back(colour.CurrentValue() + (isOn.CurrentValue() ? " on" : " off"));
            },
            BoolParameter(false), StringListParameter(std::move(options)), false);
    };
    auto cheat = colours({"red", "blue"});
    EXPECT_EQ(cheat->DisplayName(), "Sky Colours");
    static_cast<BoolParameter*>(cheat->Parameters()[0])->SetValue(true);
    static_cast<StringListParameter*>(cheat->Parameters()[1])->SetValue(1);
    // The first entry comes from before any value was set: building the cheat already calls back
    // once with the starting values.
    EXPECT_THAT(applied, ElementsAre("red off", "red on", "blue on"));
    // The key is the cheat's name and the parameter's index, the value the index of the chosen
    // option: blue is option 1 of parameter 1.
    EXPECT_EQ(Preferences::GetInt("SKY_COLOURS1"), 1);

    auto valueAfterRestart = [&](std::vector<std::string> options) {
        cheat = colours(std::move(options));
        applied.clear();
        cheat->ForceCallback();
        return applied.at(0);
    };
    EXPECT_EQ(valueAfterRestart({"green", "blue"}), "blue on");
    // Index 1 would now be grey, yet green is expected: a choice whose text is gone falls back to
    // the first option instead of passing to whatever took its place.
    EXPECT_EQ(valueAfterRestart({"green", "grey"}), "green on");
    EXPECT_EQ(valueAfterRestart({}), " on");
    static_cast<StringListParameter*>(cheat->Parameters()[1])->SetValue(0);

    Cheat<IntParameter> trigger("Give", nullptr, IntParameter(3, 1));
    static_cast<IntParameter*>(trigger.Parameters()[0])->SetValue(5);
    trigger.ForceCallback();
    EXPECT_FALSE(Preferences::Has("Give"));
}

struct Tools : testing::Test {
    Stage stage;

    void Begin() {
        StartAfterLessons();
        Player::WaitFor("TitleView");
        Player::Wait(1);
        Type(Key::F1);
        EXPECT_FALSE(Player::Find("CheatsView")) << "there is no run to cheat in";
        Player::BeginRun();
        Type(Key::F1);
    }
    static void Type(Key key) {
        Player::Type(static_cast<int>(key));
        Player::Wait(0.5f);
    }
    // Rows are found by their place in the list, so the numbers in the tests depend on the order
    // of the cheats.
    static SceneObject& Row(size_t index) {
        return Player::Find("CheatsView/Book/Page/List/Seen/Items")->transform.Children()[index]->object;
    }
    static void Press(size_t row, const char* part) {
        Player::Press(Row(row).transform.Find(part)->object);
        Player::Wait(0.2f);
    }
};

TEST_F(Tools, ArentThereForPlayers) {
    Begin();
    EXPECT_FALSE(Player::Find("CheatsView"));
}

TEST_F(Tools, HelpThroughARun) {
    BuilderTools::InstantiateAndInitialize();
    Begin();
    ASSERT_TRUE(Player::Find("CheatsView"));
    CurrenciesService& currencies = Services::CurrenciesService();
    const float before = currencies.Get(CurrencySpace::Live, CurrencyType::Supply);
    auto gained = [&] { return currencies.Get(CurrencySpace::Live, CurrencyType::Supply) - before; };
    Press(0, "Run");
    EXPECT_EQ(gained(), 0);
    Press(0, "Parameters/Field/More");
    Press(0, "Run");
    EXPECT_EQ(gained(), 50);
    Press(0, "Parameters/Field");
    // The typed digits replace the 50 in the field: 703 without its last digit is 70, and 50 + 70
    // makes 120.
    for (Key key : {Key::Digit7, Key::Digit0, Key::Digit3, Key::Backspace}) Type(key);
    Press(0, "Run");
    EXPECT_EQ(gained(), 120);
    EXPECT_EQ(currencies.Get(CurrencySpace::Display, CurrencyType::Supply), before + 120);

    const size_t doctrines = Services::SkillService().OwnedDoctrines().size();
    Press(4, "Run");
    EXPECT_EQ(Services::SkillService().OwnedDoctrines().size(), doctrines + 1);
    Press(5, "Parameters/Field/Less");
    Press(5, "Run");
    EXPECT_EQ(Services::GameRoundService().roundIndex, 0) << "rounds begin with the first";
    EXPECT_FALSE(Player::Find("CheatsView"));
    // Going to a round closed the panel, so it has to be opened again for the next row.
    Type(Key::F1);
    Press(6, "Run");
    EXPECT_TRUE(Services::GameRoundService().PutCurrentIndexToLastIndex);
    Services::GamePlayContextService().GiveUp();
    Player::WaitFor("GameOverView");
    Player::Wait(4);
    Player::Press("Keys/Retry");
    Player::WaitFor("ZoneExpansionView");
    EXPECT_FALSE(Services::GameRoundService().PutCurrentIndexToLastIndex) << "that was another run";
    Type(Key::F3);
    EXPECT_TRUE(Player::Find("DebugView"));
    EXPECT_THAT(stage.errors, testing::IsEmpty());
}

TEST(Benchmark, MeasuresAPhase) {
    Stage stage;
    stage.Add<UpdateHandler>();
    stage.Frames(1);
    std::vector<BenchmarkData> ended;
    BenchmarkHandler::OnBenchmarkEnd() = [&](auto& data) { ended.push_back(data); };
    // A stop without a start reports nothing, and a second start of a running phase doesn't begin
    // it anew: the one record lasts 2 + 1 = 3 seconds.
    BenchmarkHandler::StopBenchmark(BenchmarkId::InitialLoading);
    BenchmarkHandler::StartBenchmark(BenchmarkId::InitialLoading);
    stage.Run(2);
    BenchmarkHandler::StartBenchmark(BenchmarkId::InitialLoading);
    stage.Run(1);
    BenchmarkHandler::StopAllBenchmarks();
    ASSERT_EQ(ended.size(), 1u);
    EXPECT_NEAR(ended[0].benchmarkDuration, 3, 0.01);
    EXPECT_NEAR(ended[0].benchmarkFps, 30, 0.01);
}

}  // namespace
}  // namespace keepfront
