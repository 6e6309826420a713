/*
 * Counts down by the seconds passed to Tick and calls back at the end of each loop and of the
 * whole run. Activate and Deactivate register the timer with the TimeManager and remove it. Tick
 * and CompleteLoop both end a loop through EndLoop, which either refills the time or completes the
 * timer.
 */
#include "framework/time/Timer.h"

#include "framework/time/TimeManager.h"
#include "framework/util/ActionExtensions.h"

namespace keepfront {

std::shared_ptr<Timer> Timer::Start(double length, Callback onComplete, int32_t loops,
                                    Callback onLoopComplete, Arguments arguments) {
    auto timer = std::make_shared<Timer>();
    timer->length = timer->timeRemaining = length;
    timer->totalLoops = loops;
    timer->onComplete = std::move(onComplete);
    timer->onLoopComplete = std::move(onLoopComplete);
    timer->arguments = std::move(arguments);
    timer->isComplete = length <= 0;
    timer->Activate();
    return timer;
}

void Timer::Activate() {
    isActive = true;
    // shared_from_this needs a shared_ptr that owns the timer already, hence make_shared in Start.
    TimeManager::Instance().RegisterTimer(shared_from_this());
}

void Timer::Deactivate() {
    isActive = false;
    TimeManager::Instance().UnregisterTimer(shared_from_this());
}

void Timer::Tick(float seconds) {
    if (!isActive) return;
    timeRemaining -= seconds;
    auto tick = onTick;  // it may clear the timer, and so may those below
    // An endless timer reports the seconds just passed, others the time left, which can be below 0
    // at the end.
    SafeInvoke(tick, totalLoops == LOOP_FOREVER ? seconds : timeRemaining);
    if (shouldComplete && timeRemaining <= 0) EndLoop();
}

void Timer::CompleteLoop() {
    timeRemaining = 0;
    EndLoop();
}

void Timer::EndLoop() {
    loopCount++;
    // Runs copies, because Clear, called from inside, would destroy the function while it is
    // running.
    SafeInvoke(Callback(onLoopComplete), Arguments(arguments));
    // With totalLoops at 3, the counts 1 and 2 go round again and 3 completes; 0 and 1 both end
    // after one loop. A negative number goes on until stopped.
    if (totalLoops < 0 || loopCount < totalLoops) {
        timeRemaining = length;
        return;
    }
    // Cleared before the callback, so that a Tick from inside it can't end the loop again.
    shouldComplete = false;
    isComplete = true;
    SafeInvoke(Callback(onComplete), std::exchange(arguments, {}));
    Deactivate();
}

void Timer::Reset() {
    loopCount = 0;
    isComplete = false;
    timeRemaining = length;
    shouldComplete = true;
}

void Timer::Stop() {
    Reset();
    Deactivate();
}

void Timer::Restart() {
    Stop();
    Activate();
    if (isGlobalPausable) SetPausable();
}

void Timer::ResetAndPause() {
    // The timer stays registered and keeps its loop count, unlike with Stop; Tick just ignores it.
    isActive = false;
    timeRemaining = length;
}

void Timer::Clear() {
    Deactivate();
    onTick = nullptr;
    onLoopComplete = onComplete = nullptr;
    arguments.clear();
}

void Timer::SetNewTime(double seconds) {
    length = seconds;
    // With 7 seconds left, a new length of 4 cuts them to 4, while 20 leaves them at 7 and counts
    // from the next loop on.
    timeRemaining = std::min(timeRemaining, seconds);
}

void Timer::SetPausable() {
    isGlobalPausable = true;
    TimeManager::Instance().SetTimerGlobalPausable(shared_from_this());
}

void Timer::CheatedTick(float seconds) {
    if (affectedByTimeCheats) Tick(seconds);
}

}  // namespace keepfront
