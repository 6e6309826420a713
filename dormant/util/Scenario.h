#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Routine.h"
#include "framework/messaging/Message.h"

#include <functional>
#include <memory>
#include <optional>

namespace keepfront {

class Scenario;
struct ScenarioHead;
struct ScenarioNode;
struct ScenarioTaskController;

// What becomes of a task when another of the same code, or of the same owner, begins while it runs: both run,
// the new one is skipped, or the old one.
ENUM(TaskConcurrencyOption, Ignore, FirstInPriority, LastInPriority)

struct ITaskConcurrencyHelper {
    virtual ~ITaskConcurrencyHelper() = default;
    virtual keepfront::TaskConcurrencyOption GetTaskConcurrencyOption() const = 0;
};

// The end of a task that its code holds: whoever holds it must resolve or reject it some day.
class ScenarioTask {
public:
    explicit ScenarioTask(std::shared_ptr<ScenarioTaskController> controller)
        : controller(std::move(controller)) {}

    void Resolve() const;
    void Reject() const;
    // When the chain is cancelled before the task has ended. Replaces an earlier callback.
    void OnCancel(std::function<void()> callback) const;
    bool IsCancelled() const;
    const std::vector<Boxed>& Parameters() const;

    keepfront::TaskConcurrencyOption TaskConcurrencyOption() const;
    void SetTaskConcurrencyOption(keepfront::TaskConcurrencyOption option) const;

    // A chain in place of this task: the task ends as the chain ends.
    Scenario TransformTaskToScenario() const;

private:
    std::shared_ptr<ScenarioTaskController> controller;
};

// What a task does: a function, or a routine, that gets the task. Its owner may rule over concurrent tasks.
class TaskCode {
public:
    template <class F>
    requires std::is_invocable_v<F, ScenarioTask> TaskCode(F function)
        : TaskCode(nullptr, std::move(function)) {}

    template <class F>
    TaskCode(ITaskConcurrencyHelper* owner, F function) : owner(owner), type(&typeid(F)) {
        if constexpr (std::is_pointer_v<F>) address = reinterpret_cast<const void*>(function);
        if constexpr (requires { function.target_type(); }) type = &function.target_type();
        if constexpr (std::is_same_v<std::invoke_result_t<F, ScenarioTask>, Routine>) {
            routine = std::move(function);
        } else {
            action = std::move(function);
        }
    }

private:
    friend struct ScenarioTaskController;
    std::function<void(ScenarioTask)> action;
    std::function<Routine(ScenarioTask)> routine;
    ITaskConcurrencyHelper* owner;
    const std::type_info* type;
    const void* address = nullptr;

    // What a std::function holds counts.
    const void* Address() const {
        if (auto* held = action.target<void (*)(ScenarioTask)>()) return reinterpret_cast<const void*>(*held);
        if (auto* held = routine.target<Routine (*)(ScenarioTask)>())
            return reinterpret_cast<const void*>(*held);
        return address;
    }
    bool IsSame(const TaskCode& other) const { return type == other.type && Address() == other.Address(); }
};

// A chain of steps, written down and then run once. The tasks of a step start together; when all have
// resolved, the next step begins. One rejected task ends the chain.
//
//     Scenario().AddTask(ShowCard).AddTask(PlaySound).ThenWait(1).Then(HideCard).OnComplete(Go).Execute();
//
// A Scenario is the handle of one step. Once the chain has ended it knows nothing any more, and its questions
// answer true.
class Scenario {
public:
    Scenario();

    Scenario& AddTask(TaskCode code, std::vector<Boxed> parameters = {});
    Scenario& AddDelayedTask(float delayInSeconds, TaskCode code, std::vector<Boxed> parameters = {});

    // The next step, or this one as long as it is empty.
    Scenario Then() const;
    Scenario Then(TaskCode code, std::vector<Boxed> parameters = {}) const;
    Scenario ThenWait(float delayInSeconds) const;

    // Of the whole chain. Only OnCancel adds to the callbacks set before.
    Scenario& OnComplete(std::function<void()> callback);
    Scenario& OnReject(std::function<void(ScenarioTask)> callback);
    Scenario& OnCancel(std::function<void()> callback);

    void Execute() const;
    void Cancel() const;
    bool IsCancelled() const;
    bool IsRejected() const;
    bool WasCancelledOrRejected() const { return IsCancelled() || IsRejected(); }

private:
    friend class ScenarioTask;
    std::shared_ptr<ScenarioHead> head;
    ScenarioNode* node;

    Scenario(std::shared_ptr<ScenarioHead> head, ScenarioNode* node) : head(std::move(head)), node(node) {}
    Scenario& Add(TaskCode code, std::optional<float> delay, std::vector<Boxed> parameters);
};

}  // namespace keepfront
