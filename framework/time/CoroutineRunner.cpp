/*
 * Runs routines and delayed callbacks on a component, which owns them. For callers that have none,
 * a shared runner object is made at the first request and survives the change of scenes. The free
 * functions use the same waiting routines, but start them on the caller's component.
 */
#include "framework/time/CoroutineRunner.h"

#include "engine/core/ProcessState.h"
#include "engine/scene/World.h"
#include "framework/util/ActionExtensions.h"

namespace keepfront {

class CR : public Component {};
static ProcessState<Ref<CR>> runner;

static const char* const ROUNTINE_RUNNER_NAME = "CoroutineRunner";

static void CreateRunner() {
    SceneObject* object = SceneObject::Create(ROUNTINE_RUNNER_NAME);
    World::Survive(*object);
    *runner = object->Add<CR>();
}

RoutineHandle CoroutineRunner::RunCoroutine(Routine routine) {
    if (!*runner) CreateRunner();
    return (*runner)->Start(std::move(routine));
}

void CoroutineRunner::StopAllCoroutines() {
    // Without a runner nothing was started, so none is made just to be stopped.
    if (*runner) (*runner)->StopRoutines();
}

RoutineHandle CoroutineRunner::DelayedInvokation(std::function<void()> callback, float delay) {
    return RunCoroutine(CoroutineUtils::Delay(Seconds(delay), std::move(callback)));
}

Routine CoroutineUtils::DelayFrames(int count, std::function<void()> callback) {
    // A count of 0 or less calls back without waiting for a frame.
    for (int i = 0; i < count; i++) co_await NextFrame();
    SafeInvoke(callback);
}

// The parameters are taken by value so that they live in the coroutine's frame; a reference could
// dangle before the wait is over.
Routine CoroutineUtils::Delay(Wait wait, std::function<void()> callback) {
    co_await wait;
    SafeInvoke(callback);
}

RoutineHandle DelayFrames(Component& component, int count, std::function<void()> callback) {
    return component.Start(CoroutineUtils::DelayFrames(count, std::move(callback)));
}

RoutineHandle Delay(Component& component, Wait wait, std::function<void()> callback) {
    return component.Start(CoroutineUtils::Delay(wait, std::move(callback)));
}

}  // namespace keepfront
