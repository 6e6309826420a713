/*
 * Tests what the game records about itself: the journal of events, the saved counters, the
 * attribution tokens and the telemetry module. Most tests send the game's own messages and then
 * read the journal back from its file as one JSON object a line. The Journal fixture starts the
 * AnalyticsManager by hand on a BoardStage, while the played run starts the game itself and moves
 * through it with FingerPlayer.
 */
#include "device/analytics/AnalyticsManager.h"
#include "device/analytics/AnalyticsSaveComponent.h"
#include "device/analytics/AttributionHandlerService.h"
#include "dormant/services/Telemetry.h"
#include "engine/core/Files.h"
#include "framework/messaging/ApplicationStateMonitor.h"
#include "framework/services/ServicesInitializer.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/RunReports.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/EntityManager.h"
#include "tests/game/BoardStage.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"
#include "tools/RunPlayer.h"

#include <nlohmann/json.hpp>
#include <thread>

namespace keepfront {
namespace {

// Gains and loses the focus before reading, so the file is seen as a game that goes to the
// background leaves it. A file that can't be read gives an empty list, and a line that isn't JSON
// throws.
static std::vector<Json> Events() {
    MessageRelay::Dispatch(ApplicationStateEvent::ApplicationFocusGained);
    MessageRelay::Dispatch(ApplicationStateEvent::ApplicationFocusLost);
    std::istringstream lines(ReadFile(EventJournal::Path()).value_or(""));
    std::vector<Json> events;
    for (std::string line; std::getline(lines, line);) events.push_back(Json::parse(line));
    return events;
}

struct Journal : testing::Test {
    BoardStage stage;

    Journal() { Begin(); }
    static void Begin() {
        AnalyticsManager::InstantiateAndInitialize();
        MessageRelay::Dispatch(ServicesEvent::OnAllServicesInitialized);
    }
    // Hands out a reference into the save, so a test can set a counter as well as read it.
    static AnalyticsSaveData& Counters() {
        return SaveSystem::GetComponent<AnalyticsSaveComponent>()->SaveData();
    }
};

// The three reports together make a single EndOfWave, and the two messages sent after it follow in
// their order. A popup sent without a further value is recorded with an empty PopupResult.
TEST_F(Journal, TellsOfAWave) {
    stage.Place("HQ01_NS", 0, 0, "NS");
    RunReports& reports = RunReports::Instance();
    reports.onRunSetUp(false);
    reports.onThreatsEvaluated(0);
    reports.onRoundOpened();
    AnalyticsMessages::Send(AnalyticsEventType::Gameplay, AnalyticsEventNames::HERO_UNLOCKED, "F1H03");
    AnalyticsMessages::Send(AnalyticsEventType::Popups, AnalyticsEventNames::RATING_POPUP);
    auto events = Events();
    ASSERT_EQ(events.size(), 3u);
    EXPECT_EQ(events[0]["event"], "EndOfWave");
    EXPECT_EQ(events[0]["sessionCount"], 1);
    EXPECT_EQ(events[0]["waveCount"], 1);
    EXPECT_EQ(events[0]["GameCount"], 1);
    EXPECT_TRUE(events[0].contains("SupplySpent"));
    EXPECT_EQ(events[1]["HeroType"], "F1H03");
    EXPECT_EQ(events[2]["PopupResult"], "");
}

TEST(JournalOfARun, TellsOfAPlayedWave) {
    using Player = FingerPlayer;
    Stage stage;
    StartAfterLessons();
    // Set before the run begins, since the waves are expected to carry this id as their GameSeed.
    RunPlayer::SetGameId("GREENS");
    Player::BeginRun();
    Player::PlaceZone();
    Player::FightToTheCrates();
    Player::Press("Card_2/Box");
    Player::WaitFor("SendWaveView");
    std::vector<Json> waves = Events();
    // The journal may hold other kinds of events between the waves, which would shift the indices
    // used below.
    std::erase_if(waves, [](const Json& one) { return one["event"] != "EndOfWave"; });
    ASSERT_EQ(waves.size(), 2u);
    auto figure = [&](size_t wave, const char* name) { return waves[wave][name].get<int32_t>(); };
    EXPECT_EQ(waves[0]["FoesThisWave"], "") << "nobody has come yet";
    EXPECT_EQ(waves[1]["FoesThisWave"].get<std::string>().substr(0, 5), "F03, ");
    EXPECT_EQ(waves[1]["GameSeed"], "GREENS");
    EXPECT_EQ(figure(1, "CurrentWave"), 1);
    // The sum has no term for spending, so the steps above must not spend supply between the two
    // waves.
    EXPECT_EQ(figure(1, "SupplyAmount"), figure(0, "SupplyAmount") + figure(1, "SupplyEarned"));
    EXPECT_GT(figure(1, "totalPlaytime"), figure(0, "totalPlaytime"));
}

// Four errors and one warning are logged but four events are expected, so a warning makes none.
// The multiplier of 2 set at the start shows up as a GameSpeed of 3.
TEST_F(Journal, HearsErrorsFromAnyThread) {
    EntityManager::Instance()->SetSpeedMultiplier(2);
    stage.Frames(1);
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; i++) threads.emplace_back([] { Log::Error("the lamp is out"); });
    // The threads must have ended before the journal is read, or some of their errors could still
    // be missing. Destroying a thread that wasn't joined would also terminate the program.
    for (auto& thread : threads) thread.join();
    Log::Warning("the lamp flickers");
    stage.errors.clear();
    auto events = Events();
    ASSERT_EQ(events.size(), 4u);
    EXPECT_EQ(events[0]["GameSpeed"], 3);
}

TEST_F(Journal, NeverGrowsBeyondItsLimit) {
    EventJournal journal;
    journal.StartDataCollection();
    // The text alone takes a tenth of the limit, so forty records come to four times the limit.
    // Flushing after each one makes the journal meet its limit several times rather than once.
    for (int i = 0; i < 40; i++) {
        journal.Record({"Long", {{"text", std::string(EventJournal::SizeLimit / 10, 'x')}}});
        journal.Flush();
    }
    EXPECT_LE(std::filesystem::file_size(EventJournal::Path()), EventJournal::SizeLimit);
    // Adds up the files beside the journal too, so that old events can't pile up under another
    // name. Together they may take twice the limit.
    uintmax_t size = 0;
    for (auto& file : std::filesystem::directory_iterator(EventJournal::Path().parent_path()))
        size += file.file_size();
    EXPECT_LE(size, 2 * EventJournal::SizeLimit);
}

// The fixture has already begun the first session, so the two further dispatches bring the count
// to 3. A last session one day ago leaves dayCount at 1, and one two days ago raises it by one,
// not by two.
TEST_F(Journal, CountsSessionsAndDays) {
    EXPECT_EQ(Counters().dayCount, 1);
    Counters().lastSessionStarted = TimeManager::CurrentTime() + TimeSpan::FromSeconds(-86400);
    MessageRelay::Dispatch(ServicesEvent::OnAllServicesInitialized);
    EXPECT_EQ(Counters().dayCount, 1);
    Counters().lastSessionStarted = TimeManager::CurrentTime() + TimeSpan::FromSeconds(-2 * 86400);
    MessageRelay::Dispatch(ServicesEvent::OnAllServicesInitialized);
    EXPECT_EQ(Counters().dayCount, 2);
    EXPECT_EQ(Counters().sessionCount, 3);
}

TEST_F(Journal, MilestonesComeOnce) {
    std::vector<std::string> tokens;
    // Takes the place of the real tracking, so tokens land in the list above, which is captured by
    // reference and has to outlive the calls.
    ServiceHub::GetService<AttributionHandlerService>().track = [&](auto& token) { tokens.push_back(token); };
    auto play = [](int32_t level, bool isWon) {
        GlobalSettingsData::Instance().SetRunData(level);
        GlobalSettingsData::Instance().SetRunDifficulty(level);
        // The order is that of a run: the level is set first, then the game begins, the outcome is
        // told and the expedition ends.
        Signal<GameplayEvent::GameBegin>::Send(false);
        isWon ? GameplayUnlockMessages::ExpeditionWon("F1H01", level)
              : GameplayUnlockMessages::ExpeditionLost();
        GameplayUnlockMessages::ExpeditionEnded({"HQ01"});
    };
    using Tokens = AttributionEventTokens;
    // A lost run on level 1 gives no token, but a lost one on level 2 does, as there playing is
    // enough. Losing level 2 again adds nothing.
    play(1, false);
    EXPECT_TRUE(tokens.empty());
    play(1, true);
    play(2, false);
    play(2, false);
    EXPECT_THAT(tokens, testing::ElementsAre(Tokens::LEVEL_1_WON_TOKEN, Tokens::LEVEL_2_PLAYED_TOKEN));
    tokens.clear();
    // With 4 finished runs on the counter, the next makes five. It is also a second victory on
    // level 1, whose token must not come again.
    Counters().explorationsPlayedAndFinished = 4;
    play(1, true);
    EXPECT_THAT(tokens, testing::ElementsAre(Tokens::FIVE_GAMES_PLAYED_TOKEN));
}

// Accepts any event and joins names and parameters into one string, so a single comparison checks
// their content and their order.
struct Recorder : ITelemetryHandler {
    std::string heard;
    bool IsEventValid(const TelemetryEvent&) const override { return true; }
    void SendEvent(const TelemetryEvent& event, const TelemetryParameters& parameters) override {
        heard += event.internalConstant;
        for (auto& [name, value] : parameters) heard += " " + name.internalConstant + "=" + value;
    }
};

struct Always : ISuperParameterHandler {
    TelemetryParameters parameters{{{"who"}, "me"}};
    const TelemetryParameters& GetSuperParameter() const override { return parameters; }
};

TEST(TelemetryModule, SuperParametersWinAndStayTheSame) {
    Stage stage;
    // Before Setup there is no handler to take the event, which is expected to log one error.
    Telemetry::SendEvent({"Lost"});
    EXPECT_EQ(stage.errors.size(), 1u);
    stage.errors.clear();
    auto recorder = std::make_shared<Recorder>();
    Telemetry::Instance().Setup({recorder}, std::make_shared<Always>());
    // The handler's "me" replaces the "you" given here. The next event has no parameters of its
    // own and must carry only "who", so "where" may not linger from this one.
    Telemetry::SendEvent({"A"}, {{{"who"}, "you"}, {{"where"}, "here"}});
    Telemetry::SendEvent({"/B"});
    EXPECT_EQ(recorder->heard, "A who=me where=here/B who=me");
}

}  // namespace
}  // namespace keepfront
