/*
 * Awaits a unit's tasks in turn, keeps the share that is done, and calls back once all are
 * through. Until a reset, further starts return at once.
 */
#include "framework/services/ComponentInitialization.h"

#include "framework/services/ComponentInitializationManager.h"
#include "framework/util/ActionExtensions.h"

namespace keepfront {

Routine ComponentInitialization::StartInitialization(ComponentInitializationManager& startedBy,
                                                     Callback onCompleted) {
    if (!wasReset) co_return;
    manager = &startedBy;
    co_await RunInitializationSteps();
    SafeInvoke(onCompleted, *this);
    wasReset = false;
}

Routine ComponentInitialization::RunInitializationSteps() {
    for (size_t i = 0; i < tasks.size(); i++) {
        Routine task = std::move(tasks[i]);
        co_await task;
        // With four tasks the values are 0.25, 0.5, 0.75 and 1.
        percentageDone = static_cast<float>(i + 1) / static_cast<float>(tasks.size());
    }
    // An empty list skips the loop and would otherwise stay at 0.
    percentageDone = 1;
}

void ComponentInitialization::Reset() {
    if (!MustReset()) return;
    wasReset = true;
    RunReset();
    // Before the first start there is no manager to tell.
    if (manager) manager->MarkUnfinished(*this);
}

}  // namespace keepfront
