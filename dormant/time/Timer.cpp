/*
 * Runs countdown timers from one updater object. A started timer registers itself with Timers,
 * waits in a pending list, and is moved to the ticking lists at the start of the next pass.
 * Unregistering just flags a timer that is already ticking, and the end of the pass sweeps it out,
 * so lists do not shrink under the loop on that account. Pausable timers have lists of their own,
 * which the global pause skips.
 */
#include "dormant/time/Timer.h"

#include "dormant/time/PauseSystem.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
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
    // A length of zero is marked complete at once, but the callbacks still wait for the first
    // tick.
    timer->isComplete = length <= 0;
    timer->Activate();
    return timer;
}

void Timer::Activate() {
    isActive = true;
    Timers::Instance().RegisterTimer(shared_from_this());
}

void Timer::Deactivate() {
    isActive = false;
    Timers::Instance().UnregisterTimer(shared_from_this());
}

void Timer::Tick(float seconds) {
    if (!isActive) return;
    timeRemaining -= seconds;
    auto tick = onTick;  // it may clear the timer, and so may those below
    SafeInvoke(tick, totalLoops == LOOP_FOREVER ? seconds : timeRemaining);
    if (shouldComplete && timeRemaining <= 0) EndLoop();
}

void Timer::CompleteLoop() {
    timeRemaining = 0;
    EndLoop();
}

void Timer::EndLoop() {
    loopCount++;
    // Runs on copies, because the callback may clear the timer and with it the function being run.
    SafeInvoke(Callback(onLoopComplete), Arguments(arguments));
    // With three loops, counts 1 and 2 refill the time and 3 completes. A tick ends at most one
    // loop: with length 2, a tick of 5 seconds leaves a full 2, and the excess is dropped.
    if (totalLoops < 0 || loopCount < totalLoops) {
        timeRemaining = length;
        return;
    }
    // Keeps later ticks from completing again until Reset allows it.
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
    // Registering puts a timer in the plain list, so a pausable one has to be moved over again.
    if (isGlobalPausable) SetPausable();
}

void Timer::ResetAndPause() {
    // Unlike Stop, this leaves the timer registered and its loop count as it was, so Resume is
    // enough to go on.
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
    // Shortening cuts the current loop: 8 seconds left become 5 for a new length of 5. Lengthening
    // leaves it alone until the next refill.
    timeRemaining = std::min(timeRemaining, seconds);
}

void Timer::SetPausable() {
    isGlobalPausable = true;
    Timers::Instance().SetTimerGlobalPausable(shared_from_this());
}

void Timer::CheatedTick(float seconds) {
    if (affectedByTimeCheats) Tick(seconds);
}

// -- all of them ------------------------------------------------------------------

class TimersUpdater : public Component {
public:
    std::function<void()> onUpdate;

private:
    void OnUpdate() override {
        // This pause holds back every timer's frame tick, while the global pause of Timers holds
        // just the pausable ones.
        if (!PauseSystem::IsPaused()) onUpdate();
    }
};

void Timers::OnInitialize() {
    SceneObject* object = SceneObject::Create("TimersUpdater");
    World::Survive(*object);
    object->Add<TimersUpdater>()->onUpdate = [this] { TickTimers(Time::Delta()); };
    updater = object;
    // They catch up on the time in the background, in one step.
    TimeManager::Instance().onReturn.Add(
        object, [this](TimeSpan away) { TickTimers(static_cast<float>(away.Seconds())); });
}

void Timers::DestroySingleton() {
    // The updater's callback captures this object, so it must go first.
    DestroyNow(updater);
    BaseSingleton::DestroySingleton();
}

static void MoveAll(auto& from, auto& to) {
    to.insert(to.end(), from.begin(), from.end());
    from.clear();
}

// By index: a callback may move a timer to another list.
static void Tick(const auto& timers, float seconds) {
    for (size_t i = 0; i < timers.size(); i++) {
        // The copy keeps the timer alive if its callback drops the last other reference.
        auto timer = timers[i];
        if (timer->IsRegistered()) timer->Tick(seconds);
    }
}

void Timers::TickTimers(float seconds, bool advance) {
    // Done before ticking, so a timer started by a callback waits for the next pass.
    MoveAll(pendingRegisteredTimers, registeredTimers);
    MoveAll(pendingRegisteredPausableTimers, registeredPausableTimers);
    if (advance) {
        Tick(registeredTimers, seconds);
        if (!IsGlobalPaused()) Tick(registeredPausableTimers, seconds);
    }
    ClearUnregisteredTimers();
}

void Timers::TickTimersByCheat(float seconds) {
    if (seconds >= 0) TickTimers(seconds, false);
}

void Timers::ClearUnregisteredTimers() {
    auto isOut = [](const auto& timer) { return !timer->IsRegistered(); };
    std::erase_if(registeredTimers, isOut);
    std::erase_if(registeredPausableTimers, isOut);
}

static bool Holds(const auto& timers, const auto& timer) {
    return std::ranges::find(timers, timer) != timers.end();
}

void Timers::RegisterTimer(std::shared_ptr<ITimer> timer) {
    timer->SetRegistered();
    // One that is restarted before it was taken out must not count twice.
    if (Holds(registeredTimers, timer) || Holds(registeredPausableTimers, timer)) return;
    pendingRegisteredTimers.push_back(std::move(timer));
}

void Timers::UnregisterTimer(const std::shared_ptr<ITimer>& timer) {
    timer->SetUnregistered();
    std::erase(pendingRegisteredTimers, timer);
    std::erase(pendingRegisteredPausableTimers, timer);
}

void Timers::SetTimerGlobalPausable(const std::shared_ptr<ITimer>& timer) {
    // Moves a timer within its own stage, ticking or pending. One that is in neither plain list
    // stays where it is.
    if (std::erase(registeredTimers, timer)) {
        registeredPausableTimers.push_back(timer);
    } else if (std::erase(pendingRegisteredTimers, timer)) {
        pendingRegisteredPausableTimers.push_back(timer);
    }
}

void Timers::Reset() {
    if (IsGlobalPaused()) ResumeGlobalPause();
    // Timers that are still registered keep their places.
    ClearUnregisteredTimers();
}

}  // namespace keepfront
