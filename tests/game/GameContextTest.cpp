/*
 * Runs a context as a routine: it takes a typed question, works over some frames and hands its
 * typed answer to a callback at the end. The tests also cover how this can break off: a stop
 * before the end, an answer that comes when the context has gone, and a callback that drops its
 * own context.
 */
#include "game/flow/GameContext.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

struct Question : GameContextData {
    int frames = 0;
};
struct Answer : GameContextData {
    int frames = 0;
};

struct Patience : GameContext<Question, Answer> {
    using GameContext::GameContext;
    bool* isGone = nullptr;
    ~Patience() override {
        if (isGone) *isGone = true;
    }
    Routine ExecuteCode() override {
        int waited = 0;
        for (; waited < TypedDataIn->frames; waited++) co_await NextFrame{};
        TypedDataOut = Answer{.frames = waited};
    }
    // The wrapped function stays callable after the context is gone and then does nothing; heard
    // is held by reference and has to outlive it.
    std::function<void(int)> Ask(int& heard) {
        return IfStillHere([&heard](int answer) { heard = answer; });
    }
};

TEST(GameContext, AnswersWhenItEnds_UnlessItWasStopped) {
    Stage stage;
    int answer = 0;
    auto ask = [&] {
        return std::make_shared<Patience>(
            Question{.frames = 2}, [&](const std::optional<Answer>& given) { answer = given->frames; });
    };
    auto finished = ask();
    Routines::Start(RunContext(finished));
    stage.Frames(3);
    EXPECT_EQ(answer, 2);

    answer = 0;
    auto stopped = ask();
    RoutineHandle running = Routines::Start(RunContext(stopped));
    // Context and routine are both stopped, and no answer comes even when the two frames have
    // passed.
    stopped->Stop();
    running.Stop();
    stage.Frames(3);
    EXPECT_EQ(answer, 0);

    Routines::Start(RunContext(std::make_shared<Patience>(Question{})));  // nobody wants to know
}

TEST(GameContext, HearsNothingWhenItHasGone) {
    int heard = 0;
    auto context = std::make_shared<Patience>();
    auto answer = context->Ask(heard);
    answer(1);
    context = nullptr;
    answer(2);
    EXPECT_EQ(heard, 1);
}

// A callback may stop the context that calls it: its routine is still under way.
TEST(GameContext, MayBeDroppedByItsOwnCallback) {
    Stage stage;
    std::shared_ptr<Patience> context;
    RoutineHandle running;
    bool isGone = false;
    // The one frame of waiting matters: running is assigned before the callback needs it.
    context = std::make_shared<Patience>(Question{.frames = 1}, [&](auto&) {
        context = nullptr;
        // Taking the handle out first leaves running empty while the stop is under way. The
        // context must survive until the callback returns, which isGone shows.
        std::exchange(running, {}).Stop();
        EXPECT_FALSE(isGone);
    });
    context->isGone = &isGone;
    running = Routines::Start(RunContext(context));
    stage.Frames(2);
    EXPECT_TRUE(isGone);
}

}  // namespace
}  // namespace keepfront
