/*
 * Runs chains of tasks and compares the letters they add to one shared text, which shows what ran
 * and in which order. Tasks joined with AddTask run beside each other, while Then begins a step
 * that waits for the one before. A task ends when it is resolved, rejected or cancelled, and the
 * chain follows. TakeScript empties the text as it reads, so each check sees only what came since
 * the last one.
 */
#include "dormant/util/Scenario.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

std::string script;
std::string TakeScript() { return std::exchange(script, {}); }

auto Say(const char* what) {
    return [what] { script += what; };
}
auto Act(const char* what) {
    return [what](ScenarioTask task) {
        script += what;
        task.Resolve();
    };
}
// Leaves its task open, as it neither resolves it nor keeps it.
void Forget(ScenarioTask) { script += "?"; }

TEST(Scenario, RunsItsStepsInOrder) {
    Stage stage;
    Scenario first;
    // Nothing shows before the wait of 1 second is over. Then a and b follow at once, and c comes
    // half a second later. Last stands for the same chain, so starting it runs everything from the
    // first wait.
    Scenario last = first.ThenWait(1).Then(Act("a"), {7}).Then(Act("b")).AddDelayedTask(0.5f, Act("c"));
    last.OnComplete(Say("!")).Then([](ScenarioTask task) -> Routine {
        co_await Seconds(0.5f);
        task.Resolve();
        co_await NextFrame();
        script += "d";  // goes on although its task has ended
    });
    last.Execute();
    // Starting a running chain again must not repeat its steps: "ab" appears once.
    last.Execute();
    stage.Run(0.9f);
    EXPECT_EQ(TakeScript(), "");
    stage.Run(0.2f);
    EXPECT_EQ(TakeScript(), "ab");
    stage.Run(0.5f);
    EXPECT_EQ(TakeScript(), "c");
    EXPECT_FALSE(first.IsCancelled());
    stage.Run(0.6f);
    EXPECT_EQ(TakeScript(), "!d");
    EXPECT_TRUE(first.IsCancelled()) << "the chain is gone";
    first.Cancel();
    first.Execute();
    stage.Run(0.1f);
    EXPECT_EQ(TakeScript(), "");
    EXPECT_EQ(Routines::Count(), 0);
}

TEST(Scenario, EndsOnceByCancelOrRejection) {
    Stage stage;
    std::optional<ScenarioTask> open;
    auto wait = [&](ScenarioTask task) {
        task.OnCancel(Say("t"));
        // Kept outside so that the test can end the task whenever it likes, even after its chain
        // is over.
        open = task;
    };
    auto endless = [](ScenarioTask) -> Routine {
        while (true) {
            co_await NextFrame();
            script += ".";
        }
    };
    Scenario chain;
    chain.OnCancel(Say("1")).AddTask(wait).AddTask(endless).OnCancel(Say("2")).OnComplete(Say("!"));
    chain.Then(Act("never")).OnReject([](auto) { script += "x"; });
    chain.Execute();
    stage.Frames(2);
    EXPECT_EQ(TakeScript(), "..");
    // The calls run by their place in the chain: "t" is registered only once the task runs, yet it
    // comes before "2". The second Cancel adds nothing, nor do Resolve and Reject on the task
    // afterwards.
    chain.Cancel();
    chain.Cancel();
    open->Resolve();
    open->Reject();
    stage.Frames(2);
    EXPECT_EQ(TakeScript(), "1t2");

    Scenario other;
    other.AddTask(wait).AddTask(endless).OnReject([](auto) { script += "x"; }).OnCancel(Say("never"));
    other.Execute();
    // One rejected task ends its chain and stops the endless routine beside it. The Cancel that
    // follows comes too late for "never".
    open->Reject();
    EXPECT_TRUE(other.IsRejected());
    other.Cancel();
    stage.Frames(2);
    EXPECT_EQ(TakeScript(), "x");
    EXPECT_EQ(Routines::Count(), 0);
}

TEST(Scenario, AChainMayTakeThePlaceOfATask) {
    Stage stage;
    std::optional<Scenario> inner;
    // The task is handed over to a new chain, and the outer one goes on only when that has ended.
    // That is why "a" comes before "b".
    auto nest = [&](ScenarioTask task) { inner = task.TransformTaskToScenario(); };
    Scenario outer;
    outer.AddTask(nest).Then(Act("b")).OnCancel(Say("c"));
    outer.Execute();
    inner->ThenWait(0.1f).Then(Act("a")).Execute();
    stage.Run(0.2f);
    EXPECT_EQ(TakeScript(), "ab");

    for (bool fromInside : {true, false}) {
        Scenario cancelled;
        cancelled.AddTask(nest).Then(Act("never")).OnCancel(Say("c"));
        cancelled.Execute();
        inner->ThenWait(0.1f).Execute();
        (fromInside ? *inner : cancelled).Cancel();
        EXPECT_TRUE(inner->IsCancelled() && cancelled.IsCancelled());
        stage.Run(0.2f);
        EXPECT_EQ(TakeScript(), "c");
    }
}

struct Conductor : ITaskConcurrencyHelper {
    TaskConcurrencyOption option;
    explicit Conductor(TaskConcurrencyOption option) : option(option) {}
    TaskConcurrencyOption GetTaskConcurrencyOption() const override { return option; }
};

TEST(Scenario, ConcurrentTasksGiveWay) {
    struct Case {
        TaskConcurrencyOption option;
        const char* script;  // the first is a, the second b; capitals for the end of their chains
    };
    for (const Case& one : {Case{TaskConcurrencyOption::Ignore, "ab"},
                            {TaskConcurrencyOption::FirstInPriority, "aB"},
                            {TaskConcurrencyOption::LastInPriority, "aAb"}}) {
        Stage stage;
        auto play = [&](const char* name) {
            return [&one, name](ScenarioTask task) {
                // The task isn't resolved, so the first is still open when the second starts. With
                // FirstInPriority the second doesn't get past this call: its chain ends and its
                // letter is never added. With LastInPriority the call ends the first chain before
                // the second adds its letter, which gives "aAb".
                task.SetTaskConcurrencyOption(one.option);
                script += name;
            };
        };
        Scenario().AddTask(play("a")).OnComplete(Say("A")).Execute();
        Scenario().AddTask(play("b")).OnComplete(Say("B")).Execute();
        EXPECT_EQ(TakeScript(), one.script) << "by their code";

        using Code = std::function<void(ScenarioTask)>;
        // Both lambdas sit in the same std::function type but are different code, so they must not
        // give way to each other.
        auto choose = [&](ScenarioTask task) { play("c")(task); };
        auto chooseElse = [&](ScenarioTask task) { play("d")(task); };
        Scenario().AddTask(Code(choose)).Execute();
        Scenario().AddTask(Code(chooseElse)).Execute();
        EXPECT_EQ(TakeScript(), "cd") << "not by what holds it";
        // Static, because a lambda that becomes a plain function pointer can't capture. It is set
        // on its own line, as a static initializer would run only in the first pass.
        static TaskConcurrencyOption option;
        option = one.option;
        // The plus sign makes a function pointer. Both pointers have the same type and differ only
        // in the function they point to.
        Code plain = +[](ScenarioTask task) { task.SetTaskConcurrencyOption(option), script += "e"; };
        Code other = +[](ScenarioTask task) { task.SetTaskConcurrencyOption(option), script += "f"; };
        Scenario().AddTask(plain).Execute();
        Scenario().AddTask(other).Execute();
        EXPECT_EQ(TakeScript(), "ef") << "nor by its type alone";

        Conductor owner(one.option);
        // These two lambdas are different code, but with a common owner they compete as if they
        // were the same. The option comes from the owner, not from a call in the task.
        Scenario().AddTask({&owner, [](ScenarioTask) { script += "a"; }}).OnComplete(Say("A")).Execute();
        Scenario().AddTask({&owner, [](ScenarioTask) { script += "b"; }}).OnComplete(Say("B")).Execute();
        EXPECT_EQ(TakeScript(), one.script) << "by their owner";
        Scenario().AddTask(Forget).Execute();
        EXPECT_EQ(TakeScript(), "?");
    }
}

}  // namespace
}  // namespace keepfront
