/*
 * Runs chains of steps whose tasks end when their code resolves or rejects them. Execute starts
 * the head, RunStep starts the tasks of one step, and Resolve leads through TaskResolved to the
 * next step, until the index passes the last node. Rejecting or cancelling ends the head first and
 * then unwinds its tasks. The executor, shared by the chains of the process, lists tasks in
 * progress, so that a new one can give way to them or replace them.
 */
#include "dormant/util/Scenario.h"

#include "engine/core/ProcessState.h"
#include "framework/time/CoroutineRunner.h"
#include "framework/util/ActionExtensions.h"

namespace keepfront {

using Controller = std::shared_ptr<ScenarioTaskController>;

struct ScenarioNode {
    ScenarioHead* head;
    std::vector<Controller> tasks;  // that have not resolved
};

struct ScenarioHead : std::enable_shared_from_this<ScenarioHead> {
    // The order matters: HasEnded takes whatever stands after Running as ended.
    enum class State { Built, Running, Completed, Cancelled, Rejected, Disposed };

    State state = State::Built;
    // Held by pointer, so that the node addresses in handles and tasks stay valid when the vector
    // grows.
    std::vector<std::unique_ptr<ScenarioNode>> nodes;
    std::function<void()> onComplete;
    std::function<void(ScenarioTask)> onReject;
    std::vector<std::function<void()>> onCancel;  // also of the tasks

    bool HasEnded() const { return state > State::Running; }
    ScenarioNode* AddNode();
    void Execute();
    void RunStep(size_t index);
    void TaskResolved(ScenarioNode& node, const Controller& task);
    void TaskRejected(const Controller& task);
    void Cancel();
    void End(State how);
    Routine DisposeAtFrameEnd();
};

struct ScenarioTaskController : std::enable_shared_from_this<ScenarioTaskController> {
    TaskCode code;
    std::optional<float> delay;
    std::vector<Boxed> parameters;
    ScenarioNode* parentNode;  // none once the task has ended
    std::function<void()> onCancel;
    TaskConcurrencyOption option = TaskConcurrencyOption::Ignore;
    std::optional<Scenario> associatedScenario;
    RoutineHandle routine;
    // Remembers a stop that comes while RunCoroutine is still at work and routine has no handle
    // yet; Execute then stops it afterwards.
    bool isStopped = false;

    ScenarioTaskController(TaskCode code, std::optional<float> delay, std::vector<Boxed> parameters,
                           ScenarioNode* parent)
        : code(std::move(code)), delay(delay), parameters(std::move(parameters)), parentNode(parent) {}

    bool Begin();
    void Execute();
    static Routine Run(Controller self);
    void Resolve();
    void Reject();
    void Cancel();
    void StopRoutine();
};

struct ScenarioTaskExecutor {
    std::vector<Controller> taskControllers;             // started and not ended, of all chains
    // Owns a chain from Execute until the end of the frame in which it ends, so the caller may
    // drop its handles.
    std::vector<std::shared_ptr<ScenarioHead>> running;  // whoever else may have forgotten them
};
static ProcessState<ScenarioTaskExecutor> executor;

// -- tasks ------------------------------------------------------------------------

// Settles with those that run already: false when this task gives way to one of them.
bool ScenarioTaskController::Begin() {
    // Collected first, because resolving removes entries from taskControllers and may start
    // further tasks. Nothing is replaced either if a later entry makes this task give way.
    std::vector<Controller> replaced;
    for (const Controller& other : executor->taskControllers) {
        TaskConcurrencyOption rule = TaskConcurrencyOption::Ignore;
        // For the same code the option of the running task rules; the owner is asked only if that
        // leaves Ignore.
        if (code.IsSame(other->code)) rule = other->option;
        if (rule == TaskConcurrencyOption::Ignore && code.owner && code.owner == other->code.owner)
            rule = code.owner->GetTaskConcurrencyOption();
        if (rule == TaskConcurrencyOption::FirstInPriority) return false;
        if (rule == TaskConcurrencyOption::LastInPriority) replaced.push_back(other);
    }
    for (const Controller& other : replaced) {
        other->StopRoutine();
        // The replaced task counts as resolved, so its own chain goes on.
        other->Resolve();
    }
    return true;
}

void ScenarioTaskController::Execute() {
    Controller self = shared_from_this();
    // A skipped task resolves too, or its step would wait for it forever.
    if (!Begin()) return Resolve();
    // Must precede the code, which may resolve at once: Resolve could not remove an entry added
    // later.
    executor->taskControllers.push_back(self);
    if (code.action && !delay) return code.action(ScenarioTask(self));
    routine = CoroutineRunner::RunCoroutine(Run(self));
    if (isStopped) routine.Stop();
}

// Holds the task, and with it the code, for as long as the code runs.
Routine ScenarioTaskController::Run(Controller self) {
    if (self->delay) co_await Seconds(*self->delay);
    ScenarioTask task(self);
    // The chain may have ended during the delay.
    if (task.IsCancelled()) co_return;
    if (self->code.action) {
        // Returning from the code does not end the task; it stays in progress until Resolve or
        // Reject is called.
        self->code.action(task);
    } else {
        Routine work = self->code.routine(task);
        co_await work;
    }
}

void ScenarioTaskController::StopRoutine() {
    isStopped = true;
    routine.Stop();
}

void ScenarioTaskController::Resolve() {
    Controller self = shared_from_this();
    // Taking parentNode away makes a second Resolve or Reject do nothing.
    ScenarioNode* node = std::exchange(parentNode, nullptr);
    if (!node) return;
    std::erase(executor->taskControllers, self);
    node->head->TaskResolved(*node, self);
}

void ScenarioTaskController::Reject() {
    Controller self = shared_from_this();
    ScenarioNode* node = std::exchange(parentNode, nullptr);
    if (!node) return;
    std::erase(executor->taskControllers, self);
    // Ends the chain before the other tasks are rejected below, so onReject hears only of the
    // first.
    node->head->TaskRejected(self);
    if (associatedScenario) associatedScenario->Cancel();
    // Works on a copy, as Reject erases from the list. An entry may already have lost its
    // parentNode through an earlier round, hence the check.
    for (const Controller& other : std::vector(executor->taskControllers)) {
        if (!other->parentNode || other->parentNode->head != node->head) continue;
        other->StopRoutine();
        other->Reject();
    }
}

void ScenarioTaskController::Cancel() {
    Controller self = shared_from_this();
    if (!parentNode) return;
    // Runs while parentNode is still set. The nested chain's callback may then reach this task's
    // head, which ignores it when it has already ended.
    SafeInvoke(onCancel);
    if (associatedScenario) associatedScenario->Cancel();
    parentNode = nullptr;
    std::erase(executor->taskControllers, self);
    StopRoutine();
}

// -- chains -----------------------------------------------------------------------

ScenarioNode* ScenarioHead::AddNode() {
    return nodes.emplace_back(std::make_unique<ScenarioNode>(ScenarioNode{this, {}})).get();
}

void ScenarioHead::Execute() {
    // A chain that has run, or was cancelled before it started, does not start again.
    if (state != State::Built) return;
    state = State::Running;
    executor->running.push_back(shared_from_this());
    RunStep(0);
}

void ScenarioHead::RunStep(size_t index) {
    if (index == nodes.size()) {
        // End comes before the callback, which therefore finds the chain ended; cancelling from
        // within it has no effect.
        auto callback = onComplete;
        End(State::Completed);
        return SafeInvoke(callback);
    }
    // An empty step is passed over, so a chain without tasks completes at once.
    if (nodes[index]->tasks.empty()) return RunStep(index + 1);
    // A copy, because a task that resolves inside Execute is erased from the step. If two resolve
    // at once, the next step begins within the second's Execute.
    for (const Controller& task : std::vector(nodes[index]->tasks)) {
        // A task of this step may have rejected or cancelled the chain, and then the rest must not
        // start.
        if (HasEnded()) return;
        task->Execute();
    }
}

void ScenarioHead::TaskResolved(ScenarioNode& node, const Controller& task) {
    if (HasEnded()) return;
    std::erase(node.tasks, task);
    if (!node.tasks.empty()) return;
    auto isThis = [&](auto& one) { return one.get() == &node; };
    // The node's place is found by its address: the end of step 0 runs step 1.
    RunStep(std::ranges::find_if(nodes, isThis) - nodes.begin() + 1);
}

void ScenarioHead::TaskRejected(const Controller& task) {
    if (HasEnded()) return;
    End(State::Rejected);
    SafeInvoke(onReject, ScenarioTask(task));
}

void ScenarioHead::Cancel() {
    if (HasEnded()) return;
    // Before the callbacks, so that a nested chain that cancels this one in return stops at
    // HasEnded.
    End(State::Cancelled);
    for (const auto& callback : std::vector(onCancel)) callback();
}

// The handles of the chain answer until the frame is over.
void ScenarioHead::End(State how) {
    state = how;
    CoroutineRunner::RunCoroutine(DisposeAtFrameEnd());
}

Routine ScenarioHead::DisposeAtFrameEnd() {
    // Keeps the head alive until the last line, even if the erase below drops the last other
    // owner.
    auto self = shared_from_this();
    co_await FrameEnd();
    state = State::Disposed;
    std::erase(executor->running, self);
    // Callbacks may hold handles of this same chain, which would keep it alive in a circle.
    onComplete = nullptr;
    onReject = nullptr;
    onCancel.clear();
    for (auto& node : nodes) {
        for (const Controller& task : std::exchange(node->tasks, {})) {
            // Cuts off tasks that never ended, so that a late Resolve no longer reaches the node.
            task->parentNode = nullptr;
            task->StopRoutine();
        }
    }
}

// -- handles ------------------------------------------------------------------------

using State = ScenarioHead::State;

Scenario::Scenario() : head(std::make_shared<ScenarioHead>()), node(head->AddNode()) {}

Scenario& Scenario::AddTask(TaskCode code, std::vector<Boxed> parameters) {
    return Add(std::move(code), {}, std::move(parameters));
}

Scenario& Scenario::AddDelayedTask(float delayInSeconds, TaskCode code, std::vector<Boxed> parameters) {
    return Add(std::move(code), delayInSeconds, std::move(parameters));
}

Scenario& Scenario::Add(TaskCode code, std::optional<float> delay, std::vector<Boxed> parameters) {
    auto task = std::make_shared<ScenarioTaskController>(std::move(code), delay, std::move(parameters), node);
    node->tasks.push_back(task);
    // This is how the head's Cancel reaches the task. One that has ended has no parentNode and
    // ignores it.
    head->onCancel.push_back([task] { task->Cancel(); });
    return *this;
}

// A new step goes to the end of the chain, even when asked of an earlier step's handle.
Scenario Scenario::Then() const { return node->tasks.empty() ? *this : Scenario(head, head->AddNode()); }

Scenario Scenario::Then(TaskCode code, std::vector<Boxed> parameters) const {
    return Then().AddTask(std::move(code), std::move(parameters));
}

Scenario Scenario::ThenWait(float delayInSeconds) const {
    // The task does nothing but resolve once its delay is over.
    return Then().AddDelayedTask(delayInSeconds, [](ScenarioTask task) { task.Resolve(); });
}

Scenario& Scenario::OnComplete(std::function<void()> callback) {
    head->onComplete = std::move(callback);
    return *this;
}

Scenario& Scenario::OnReject(std::function<void(ScenarioTask)> callback) {
    head->onReject = std::move(callback);
    return *this;
}

Scenario& Scenario::OnCancel(std::function<void()> callback) {
    head->onCancel.push_back(std::move(callback));
    return *this;
}

void Scenario::Execute() const { head->Execute(); }
void Scenario::Cancel() const { head->Cancel(); }
bool Scenario::IsCancelled() const {
    return head->state == State::Cancelled || head->state == State::Disposed;
}
bool Scenario::IsRejected() const { return head->state == State::Rejected || head->state == State::Disposed; }

void ScenarioTask::Resolve() const { controller->Resolve(); }
void ScenarioTask::Reject() const { controller->Reject(); }
void ScenarioTask::OnCancel(std::function<void()> callback) const {
    controller->onCancel = std::move(callback);
}
bool ScenarioTask::IsCancelled() const {
    // Also true once the task itself has resolved or been rejected.
    return !controller->parentNode || controller->parentNode->head->HasEnded();
}
const std::vector<Boxed>& ScenarioTask::Parameters() const { return controller->parameters; }

TaskConcurrencyOption ScenarioTask::TaskConcurrencyOption() const { return controller->option; }
void ScenarioTask::SetTaskConcurrencyOption(keepfront::TaskConcurrencyOption option) const {
    controller->option = option;
}

Scenario ScenarioTask::TransformTaskToScenario() const {
    if (!controller->associatedScenario) {
        // The task owns the nested chain, so its callbacks hold the task weakly; a strong pointer
        // would close a circle.
        std::weak_ptr<ScenarioTaskController> weak = controller;
        Scenario& nested = controller->associatedScenario.emplace();
        // These two links replace one another's kind: a caller that sets OnComplete or OnReject on
        // the returned chain removes the one that ends this task.
        nested.OnComplete([weak] {
            if (auto task = weak.lock()) task->Resolve();
        });
        nested.OnReject([weak](const ScenarioTask&) {
            if (auto task = weak.lock()) task->Reject();
        });
        nested.OnCancel([weak] {
            auto task = weak.lock();
            // Cancelling the nested chain cancels the whole outer one, not just this task.
            if (task && task->parentNode) task->parentNode->head->Cancel();
        });
    }
    // Later calls get the same chain. It is not started here; the caller has to execute it.
    return *controller->associatedScenario;
}

}  // namespace keepfront
