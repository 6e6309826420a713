/*
 * Checks when routines resume, how they are held, stopped and tied to an owner, and where their
 * failures go. Routines are coroutines: starting one runs it up to its first wait, and the stage's
 * frames carry it on. The tests pass results out through references, so the variables must outlive
 * the routines that write to them. Whether a routine was really freed is seen from a counter of
 * guests living in its frame.
 */
#include "engine/core/HoldWhile.h"
#include "engine/core/Time.h"
#include "tests/Stage.h"

namespace keepfront {

struct Diary {
    std::vector<int64_t> frames;
    // Taken when the diary is made, so notes count from the start of the routine, provided that it
    // is started in the same frame.
    int64_t start = Time::Frame();
    void Note() { frames.push_back(Time::Frame() - start); }
};
using Frames = std::vector<int64_t>;

// The `co_return` is what makes this a coroutine, though it never waits.
static Routine Empty() { co_return; }
static Routine WaitFrames(int count) {
    for (int i = 0; i < count; i++) co_await NextFrame();
}
static Routine Fail() {
    co_await NextFrame();
    throw std::runtime_error("no wind");
}

TEST(Routine, EachWaitEndsInItsFrame) {
    Stage stage;
    struct Case {
        const char* name;
        // A plain function pointer admits only lambdas without captures. Captures would live in
        // the lambda and not in the coroutine's frame, so the diary comes as a parameter, here and
        // in the tests below.
        Routine (*run)(Diary&);
        Frames notes;
    };
    const Case cases[] = {
        {"the first step runs inside the start call",
         [](Diary& d) -> Routine {
             d.Note();
             co_return;
         },
         {0}},
        {"frames",
         [](Diary& d) -> Routine {
             co_await NextFrame();
             d.Note();
             co_await NextFrame();
             d.Note();
         },
         {1, 2}},
        {"game time runs at the time scale",
         [](Diary& d) -> Routine {
             // With frames of 1/30 s, scale 1.5 gives 0.05 s of game time each, and three make
             // 0.15. The real wait below needs six, 0.2 s. Both waits are a hair shorter, so that
             // rounding can't cost a frame.
             co_await Seconds(0.149f);
             d.Note();
         },
         {3}},
        {"real time does not",
         [](Diary& d) -> Routine {
             co_await RealSeconds(0.199f);
             d.Note();
         },
         {6}},
        {"the frame's end",
         [](Diary& d) -> Routine {
             co_await NextFrame();
             co_await FrameEnd();
             d.Note();
         },
         {1}},
        {"a child that doesn't wait lets its parent go on",
         [](Diary& d) -> Routine {
             co_await Empty();
             d.Note();
             co_await WaitFrames(2);
             d.Note();
         },
         {0, 2}},
        {"a started routine that has ended resumes in the next frame",
         [](Diary& d) -> Routine {
             RoutineHandle ended = Routines::Start(Empty());
             // Awaiting a handle that has ended still costs a frame, unlike awaiting `Empty()`
             // directly. One that still runs lets the waiter go on in the frame of its end: 1 + 2
             // = 3.
             co_await ended;
             d.Note();
             RoutineHandle running = Routines::Start(WaitFrames(2));
             co_await running;
             d.Note();
         },
         {1, 3}},
    };
    Time::SetScale(1.5f);
    for (const Case& one : cases) {
        Diary diary;
        RoutineHandle handle = Routines::Start(one.run(diary));
        stage.Frames(8);
        EXPECT_EQ(diary.frames, one.notes) << one.name;
        EXPECT_FALSE(handle.IsRunning());
    }
    EXPECT_EQ(Routines::Count(), 0);
}

TEST(Routine, StandsStillWhileItIsHeld_WhateverItWaitsFor) {
    Stage stage;
    using Run = Routine (*)(Diary&);
    const Run waits[] = {
        [](Diary& d) -> Routine {
            co_await NextFrame();
            d.Note();
        },
        [](Diary& d) -> Routine {
            co_await FrameEnd();
            co_await FrameEnd();
            d.Note();
        },
        [](Diary& d) -> Routine {
            co_await Seconds(0.03f);
            d.Note();
        },
        [](Diary& d) -> Routine {
            co_await RealSeconds(0.03f);
            d.Note();
        },
        [](Diary& d) -> Routine {
            // The hold is put on the outer routine. It must stay still even when what it waits for
            // is over.
            co_await Routines::Start(WaitFrames(1));
            d.Note();
        },
    };
    for (size_t i = 0; i < std::size(waits); i++) {
        bool isHeld = true;
        Diary diary;
        RoutineHandle handle = Routines::Start(waits[i](diary));
        // The condition refers to `isHeld`, so the routine has to end before this round does. The
        // check after the release makes sure of that.
        HoldWhile(handle, [&] { return isHeld; });
        stage.Frames(5);
        EXPECT_EQ(diary.frames, Frames()) << i;
        isHeld = false;
        stage.Frames(2);
        EXPECT_EQ(diary.frames.size(), 1u) << i;
    }
    // What was left of its time is still left.
    bool isHeld = false;
    Diary diary;
    auto wait = [](Diary& d) -> Routine {
        co_await Seconds(0.199f);
        d.Note();
    };
    RoutineHandle handle = Routines::Start(wait(diary));
    HoldWhile(handle, [&] { return isHeld; });
    // 0.199 s take six free frames: three before the hold and three after it, so the note falls in
    // frame 9. Measured against a fixed end time, it would come in frame 7.
    for (bool held : {false, true, false}) {
        isHeld = held;
        stage.Frames(3);
    }
    EXPECT_EQ(diary.frames, Frames{9});
}

// Counts the frames of routines that are alive, to see that stopping frees them.
struct Guest {
    // Shared by all tests of the program, so a guest left behind would also upset later counts.
    static inline int present = 0;
    Guest() { present++; }
    ~Guest() { present--; }
};
static Routine Visit(int& steps) {
    Guest guest;
    // It has no end of its own: only freeing its frame destroys the guest.
    while (true) {
        co_await NextFrame();
        steps++;
    }
}

TEST(Routine, StoppingFreesTheAwaitedChildAndResumesNobody) {
    Stage stage;
    int steps = 0;
    bool resumed = false;
    auto parent = [](int& steps) -> Routine { co_await Visit(steps); };
    auto wait = [](RoutineHandle other, bool& resumed) -> Routine {
        co_await other;
        resumed = true;
    };
    RoutineHandle running = Routines::Start(parent(steps));
    RoutineHandle waiter = Routines::Start(wait(running, resumed));
    stage.Frames(2);
    EXPECT_EQ(Guest::present, 1);
    // The guest lives in the child, which has to go at once with its parent, without another
    // frame.
    running.Stop();
    EXPECT_EQ(Guest::present, 0);
    stage.Frames(3);
    EXPECT_EQ(steps, 2);
    EXPECT_FALSE(resumed);
    // A stopped routine doesn't count as ended, so whoever awaits it goes on waiting.
    EXPECT_TRUE(waiter.IsRunning());
}

struct Suicidal : Component {
    int after = 0;
    RoutineHandle self;
    Routine StopSelf() {
        Guest guest;
        co_await NextFrame();
        self.Stop();
        // Stopping doesn't cut off the running step: this line is still reached, but nothing after
        // the next wait. Hence `after` grows by one and not by two.
        after++;
        co_await NextFrame();
        after++;
    }
    Routine EndOwner(std::function<void()> end) {
        Guest guest;
        co_await NextFrame();
        end();
        after++;
        co_await NextFrame();
        after++;
    }
};

TEST(Routine, MayStopItselfItsOwnerOrItsSceneInTheMiddleOfAStep) {
    Stage stage;
    Suicidal* one = stage.Add<Suicidal>();
    one->self = one->Start(one->StopSelf());
    stage.Frames(3);
    EXPECT_EQ(one->after, 1);
    EXPECT_EQ(Guest::present, 0);

    one->Start(one->EndOwner([one] { one->GetObject().SetActive(false); }));
    stage.Frames(3);
    EXPECT_EQ(one->after, 2);
    EXPECT_EQ(Guest::present, 0);

    one->GetObject().SetActive(true);
    // Turns false when the component is gone, which a plain pointer couldn't tell.
    Ref<Suicidal> still = one;
    one->Start(one->EndOwner([one] { DestroyNow(&one->GetObject()); }));
    stage.Frames(3);
    EXPECT_FALSE(still);
    EXPECT_EQ(Guest::present, 0);
}

TEST(Routine, LivesAsLongAsItsOwnerIsActive) {
    Stage stage;
    int steps = 0;
    Suicidal* owner = stage.Add<Suicidal>();
    owner->Start(Visit(steps));
    owner->SetEnabled(false);
    stage.Frames(2);
    EXPECT_EQ(steps, 2) << "disabling the component doesn't stop it";
    owner->GetObject().SetActive(false);
    EXPECT_EQ(Guest::present, 0);

    owner->GetObject().SetActive(true);
    owner->Start(Visit(steps));
    int free = 0;
    // Started without an owner, so it outlives the change of scene. The one guest left is its own,
    // as the two further steps in `free` show.
    RoutineHandle nobodys = Routines::Start(Visit(free));
    World::DefineScene("Next", [] {});
    World::LoadScene("Next");
    stage.Frames(2);
    EXPECT_EQ(Guest::present, 1);
    EXPECT_EQ(free, 2);
}

TEST(Routine, FailureIsLoggedAndFailsTheWaiter) {
    Stage stage;
    std::string caught;
    auto wait = [](std::string& caught) -> Routine {
        RoutineHandle failing = Routines::Start(Fail());
        try {
            // Rethrows here what the started routine threw, and the waiter may catch it and go on.
            co_await failing;
        } catch (const std::exception& error) {
            caught = error.what();
        }
        co_await Fail();
    };
    Routines::Start(wait(caught));
    stage.Frames(4);
    EXPECT_EQ(caught, "no wind");
    // One error is for the started routine, logged although its waiter caught the exception. The
    // other is for the waiter itself, which the failure of its directly awaited child ends.
    EXPECT_EQ(stage.errors.size(), 2u);
}

}  // namespace keepfront
