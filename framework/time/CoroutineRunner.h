#pragma once

#include "engine/scene/Component.h"

#include <functional>

namespace keepfront {

// Runs routines for those who are no components. They survive the scenes; StopAllCoroutines ends them
// together.
class CoroutineRunner {
public:
    static RoutineHandle RunCoroutine(Routine routine);
    static void StopCoroutine(const RoutineHandle& routine) { routine.Stop(); }
    static void StopAllCoroutines();

    // After so many seconds of game time.
    static RoutineHandle DelayedInvokation(std::function<void()> callback, float delay);
};

// Callbacks that come later. The routines are not started yet.
class CoroutineUtils {
public:
    static Routine DelayFrames(int count, std::function<void()> callback);
    static Routine Delay(Wait wait, std::function<void()> callback);
};

// ComponentExtensions: the same, started on a component and ending with it.
RoutineHandle DelayFrames(Component& component, int count, std::function<void()> callback);
RoutineHandle Delay(Component& component, Wait wait, std::function<void()> callback);

}  // namespace keepfront
