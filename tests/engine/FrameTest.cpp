/*
 * Checks how Program::Frame plays one drawn picture as several short world frames. A FrameDiary
 * adds up time and input in its OnUpdate; Draw empties that record, runs one picture and returns
 * the sums, which the tests compare with the seconds that passed. Input has to be told before the
 * Draw that should hear it.
 */
#include "engine/Application.h"
#include "engine/core/PlayersTime.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

// What the world lives through before a picture.
struct Day {
    int frames = 0, presses = 0;
    // Wheel turns and sideways finger movement both end up in way, so a test must tell amounts
    // whose sum is unmistakable.
    float game = 0, longest = 0, real = 0, players = 0, way = 0;
};

struct FrameDiary : Component {
    Day day;
    std::function<void()> inFrame;

    void OnUpdate() override {
        day.frames++;
        day.game += Time::Delta();
        day.longest = std::max(day.longest, Time::Delta());
        day.real += Time::RealDelta();
        day.players += PlayersDelta();
        // A bool adds 0 or 1 per frame, so a press still reported in a second frame of the same
        // picture would be counted twice.
        day.presses +=
            Input::Pressed(Key::Space) + Input::MousePressed(0) +
            static_cast<int>(std::ranges::count(Input::Steps(), InputKind::Press, &InputStep::kind));
        day.way += Input::Wheel();
        for (const Touch& touch : Input::Touches()) day.way += touch.delta.x;
        if (inFrame) inFrame();
    }
    Day Draw(float seconds) {
        day = {};
        Program::Frame(seconds);
        return day;
    }
};

struct SlowPicture : testing::Test {
    Stage stage;
    FrameDiary& diary = *stage.Add<FrameDiary>();
    ~SlowPicture() override { EXPECT_EQ(stage.errors, std::vector<std::string>()); }
};

TEST_F(SlowPicture, IsPlayedInShortFramesThatShareItsTime) {
    for (float scale : {1.0f, 3.0f}) {
        Time::SetScale(scale);
        for (float seconds : {0.01f, 1.0f / 30, 0.25f, 1000.0f}) {
            const double before = Time::RealNow();
            const Day day = diary.Draw(seconds);
            SCOPED_TRACE(fmt::format("{} s at {}", seconds, scale));
            EXPECT_LE(day.longest, Time::LongestFrame * 1.001f);
            // With n frames, n - 1 of full length must still fit into the game time; otherwise a
            // smaller number would have done.
            EXPECT_LE(static_cast<float>(day.frames - 1) * Time::LongestFrame, day.game)
                << "no more than needed";
            EXPECT_FLOAT_EQ(day.game, std::min(seconds, Time::LongestDelta) * scale);
            EXPECT_FLOAT_EQ(day.real, seconds);
            EXPECT_NEAR(Time::RealNow() - before, seconds, 1e-4);
            EXPECT_FLOAT_EQ(day.players, std::min(seconds, 1.0f / 30)) << "he sees one picture";
        }
    }
}

TEST_F(SlowPicture, HearsWhatThePlayerDidOnce) {
    Input::TellTouch(1, TouchPhase::Began, {5, 0});
    diary.Draw(0.3f);
    Input::Tell(Key::Space, true);
    Input::TellMouseButton(0, true);
    Input::TellWheel(1);
    Input::TellTouch(1, TouchPhase::Moved, {15, 0});
    // Space, the mouse button and the button's step make 3; the wheel's 1 and the finger's way
    // from 5 to 15 make 11. The finger began in an earlier picture, so this one holds just its
    // move.
    const Day day = diary.Draw(0.3f);
    EXPECT_GT(day.frames, 4);
    EXPECT_EQ(day.presses, 3);  // the mouse's button also as a step
    EXPECT_EQ(day.way, 11);
    EXPECT_TRUE(Input::Held(Key::Space) && Input::MouseHeld(0));
}

TEST_F(SlowPicture, HearsTheEndOfAPressAtOnce_AndShowsWhatItDidBeforeTheNextOne) {
    std::string heard;
    diary.inFrame = [&] {
        if (Input::MousePressed(0)) heard += "down ";
        if (Input::MouseReleased(0)) heard += "up ";
        if (Input::Pressed(Key::Escape)) heard += "Escape ";
    };
    for (int i = 0; i < 2; i++) {
        for (bool isDown : {true, false}) {
            Input::TellMouseButton(0, isDown);
            Input::Tell(Key::Escape, isDown);
        }
    }
    // Both press-and-release pairs were told beforehand, yet one picture plays one pair and leaves
    // the second press to the next.
    for (int i = 0; i < 2; i++) {
        diary.Draw(0.2f);
        EXPECT_EQ(std::exchange(heard, {}), "down Escape up ");
    }
}

TEST_F(SlowPicture, ComesAtOnceWhenThePlayerMustSeeSomethingFirst) {
    World::DefineScene("Next", [] {});
    // Loading "Next" would otherwise take the diary away with the old scene.
    World::Survive(diary.GetObject());
    const std::function<void()> changes[] = {
        [] { Time::SetScale(3); },
        [] { World::LoadScene("Next"); },
        [] { Application::Quit(); },
    };
    for (const auto& change : changes) {
        Time::SetScale(1);
        diary.inFrame = [&] {
            if (diary.day.frames == 2) change();
        };
        const double before = Time::RealNow();
        EXPECT_EQ(diary.Draw(0.3f).frames, 2);
        diary.inFrame = nullptr;
        diary.Draw(0.01f);
        EXPECT_NEAR(Time::RealNow() - before, 0.31, 1e-4) << "the clock goes right";
    }
}

TEST_F(SlowPicture, IsSeenByWhoeverWaitsForIt) {
    std::string story;
    // A coroutine lambda keeps its captures in the lambda object, so wait must live until the
    // routine has ended.
    auto wait = [&]() -> Routine {
        co_await NextFrame();
        story += "frame ";
        co_await NextPicture();
        story += "picture ";
    };
    Routines::Start(wait());
    // 0.3 s holds several frames: NextFrame resumes within this picture, NextPicture not before
    // the second call.
    Program::Frame(0.3f);
    story += "| ";
    Program::Frame(0.3f);
    EXPECT_EQ(story, "frame | picture ");
}

}  // namespace
}  // namespace keepfront
