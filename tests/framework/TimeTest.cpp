/*
 * Drives timers, the server's clock and delayed calls with a stage that runs a given number of
 * seconds or frames. Timers count down with the frames and stop for pauses, the time manager
 * follows a server while somebody is logged in, and the coroutine runner lives in a scene object
 * of its own that outlasts a change of scene.
 */
#include "dormant/time/PauseSystem.h"
#include "dormant/time/Timer.h"
#include "engine/Application.h"
#include "engine/core/Time.h"
#include "framework/messaging/ApplicationStateMonitor.h"
#include "framework/time/CoroutineRunner.h"
#include "framework/time/TimeManager.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

TEST(Timer, CountsLoopsInGameTime) {
    Stage stage;
    int loops = 0, ends = 0;
    double last = 0;
    auto timer = Timer::Start(
        2, [&](auto&) { ends++; }, 3, [&](auto& arguments) { loops += arguments[0].template Get<int>(); },
        {1});
    timer->onTick = [&](double left) { last = left; };
    auto endless = Timer::Start(1, nullptr, Timer::LOOP_FOREVER);
    // An endless timer hands its tick the length of the frame rather than the time left.
    endless->onTick = [&](double seconds) { EXPECT_FLOAT_EQ(seconds, Stage::FrameTime); };
    Time::SetScale(1);
    // The loops end at 2, 4 and 6 seconds, so 5.9 gives two and 6.3 all three. Each adds its
    // argument, 1.
    stage.Run(5.9f);
    EXPECT_EQ(loops, 2);
    EXPECT_EQ(ends, 0);
    stage.Run(0.4f);
    EXPECT_EQ(loops, 3);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(timer->IsComplete());
    EXPECT_LE(last, 0);
    EXPECT_TRUE(endless->IsActive());

    auto hurried = Timer::Start(0, [&](auto&) { ends++; });
    EXPECT_TRUE(hurried->IsComplete());
    EXPECT_EQ(ends, 1) << "it completes with the next frame";
    stage.Frames(1);
    EXPECT_EQ(ends, 2);
}

TEST(Timer, StandsStillInItsPausesAndCountsOnceAfterARestart) {
    Stage stage;
    auto pausable = Timer::Start(10, nullptr), other = Timer::Start(10, nullptr);
    pausable->SetPausable();
    stage.Run(1);
    Timers::Instance().GlobalPause();
    stage.Run(1);
    // Only the timer marked as pausable stood still for the second second: 10 - 1 against 10 - 2.
    EXPECT_NEAR(pausable->TimeRemaining(), 9, 0.01);
    EXPECT_NEAR(other->TimeRemaining(), 8, 0.01);
    Timers::Instance().Reset();
    pausable->Restart();
    other->Restart();
    // Both start again from 10. A timer that was counted twice after the reset and the restart
    // would show 8 here instead of 9.
    stage.Run(1);
    EXPECT_NEAR(pausable->TimeRemaining(), 9, 0.01);
    EXPECT_NEAR(other->TimeRemaining(), 9, 0.01);

    int resumed = 0;
    PauseSystem::OnResume() += [&] { resumed++; };
    PauseSystem::Pause();
    stage.Run(1);
    PauseSystem::Resume();
    PauseSystem::Resume();
    EXPECT_NEAR(other->TimeRemaining(), 9, 0.01);
    EXPECT_EQ(resumed, 1);
    // A new time only shortens what is left: 20 is ignored at 9, while 5 is taken.
    other->SetNewTime(20);
    EXPECT_NEAR(other->TimeRemaining(), 9, 0.01);
    other->SetNewTime(5);
    EXPECT_EQ(other->TimeRemaining(), 5);
}

// Its clock stands still unless a test moves it, so time that passes in between is the manager's
// own count. Answers arrive within the call, without waiting for a frame.
struct Observatory : ITimeServer {
    bool isLoggedIn = true;
    DateTime time = DateTime::Of(2030, 1, 1);
    bool IsLoggedIn() const override { return isLoggedIn; }
    std::optional<DateTime> ServerTime() const override { return time; }
    void RequestCurrentTime(int, std::function<void(std::optional<DateTime>)> answer) override {
        answer(time);
    }
    void CheckConnection(std::function<void()> done) override { done(); }
};

TEST(TimeManager, FollowsTheServerWhileSomebodyIsLoggedIn) {
    Stage stage;
    Observatory server;
    EXPECT_EQ(TimeManager::CurrentTime(), Time::Utc());
    TimeManager::SetServer(&server);
    auto timer = Timer::Start(100, nullptr);
    stage.Run(10);
    EXPECT_NEAR((TimeManager::CurrentTime() - server.time).Seconds(), 10, 0.01);

    ApplicationStateMonitor::Initialize();
    Application::Pause(true);
    // Ten of these 60 seconds were already counted before the pause, so 50 are new: the 90 left on
    // the timer become 40.
    server.time = server.time + TimeSpan::FromSeconds(60);
    Application::Pause(false);
    EXPECT_EQ(TimeManager::CurrentTime(), server.time);
    EXPECT_NEAR(timer->TimeRemaining(), 40, 0.01) << "50 seconds passed in the background";
    server.isLoggedIn = false;
    EXPECT_EQ(TimeManager::CurrentTime(), Time::Utc());
}

TEST(CoroutineRunner, DelaysCallsAcrossScenes) {
    Stage stage;
    std::string calls;
    auto note = [&](const char* what) { return [&calls, what] { calls += what; }; };
    CoroutineRunner::RunCoroutine(CoroutineUtils::DelayFrames(0, note("a")));
    CoroutineRunner::RunCoroutine(CoroutineUtils::DelayFrames(3, note("d")));
    CoroutineRunner::DelayedInvokation(note("b"), 0.01f);
    CoroutineRunner::DelayedInvokation(note("c"), 0.05f);
    World::DefineScene("Next", [] {});
    World::LoadScene("Next");
    EXPECT_EQ(calls, "a");
    stage.Frames(2);
    EXPECT_EQ(calls, "abc") << "each delayed call keeps its own callback";
    stage.Frames(1);
    EXPECT_EQ(calls, "abcd");

    // The next call must make a new runner, since the old one is gone with its object.
    Destroy(World::FindObject("CoroutineRunner"));
    stage.Frames(1);
    RoutineHandle last = CoroutineRunner::RunCoroutine(CoroutineUtils::DelayFrames(1, note("e")));
    EXPECT_TRUE(World::FindObject("CoroutineRunner"));
    CoroutineRunner::StopCoroutine(last);
    stage.Frames(2);
    EXPECT_EQ(calls, "abcd");
}

}  // namespace
}  // namespace keepfront
