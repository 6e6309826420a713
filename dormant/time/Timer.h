#pragma once

#include "framework/messaging/Message.h"
#include "framework/util/BaseSingleton.h"

#include <functional>

namespace keepfront {

// What the Timers tick once a frame, as long as it is registered.
class ITimer {
public:
    virtual ~ITimer() = default;
    virtual bool IsRegistered() const = 0;
    virtual void Tick(float seconds) = 0;
    virtual void SetRegistered() = 0;
    virtual void SetUnregistered() = 0;
};

// A countdown in game time, with loops.
class Timer : public ITimer, public std::enable_shared_from_this<Timer> {
public:
    static constexpr int32_t LOOP_FOREVER = -1;
    using Arguments = std::vector<Boxed>;
    using Callback = std::function<void(const Arguments&)>;

    static std::shared_ptr<Timer> Start(double length, Callback onComplete, int32_t loops = 1,
                                        Callback onLoopComplete = nullptr, Arguments arguments = {});

    // The seconds that remain; for an endless timer those of the frame.
    std::function<void(double)> onTick;

    void Stop();  // and back to the start
    void Pause() { isActive = false; }
    void Resume() { isActive = true; }
    void Restart();
    void ResetAndPause();
    void CompleteLoop();
    // Stops, and forgets whom to call.
    void Clear();

    void SetTimeRemaining(double seconds) { timeRemaining = seconds; }
    void SetNewTime(double seconds);
    void SetTimerCompleteArguments(Arguments values) { arguments = std::move(values); }
    // From now on the Timers' global pause holds it.
    void SetPausable();

    // Testers may hurry the timers that allow it.
    void EnableTimeCheats() { affectedByTimeCheats = true; }
    void CheatedTick(float seconds);

    double Length() const { return length; }
    double TimeRemaining() const { return timeRemaining; }
    double TimeRemainingNormalized() const { return timeRemaining / length; }
    bool IsActive() const { return isActive; }
    bool IsComplete() const { return isComplete; }

    bool IsRegistered() const override { return isRegistered; }
    void Tick(float seconds) override;
    void SetRegistered() override { isRegistered = true; }
    void SetUnregistered() override { isRegistered = false; }

private:
    Callback onLoopComplete, onComplete;
    Arguments arguments;
    double length = 0, timeRemaining = 0;
    int32_t totalLoops = 1, loopCount = 0;
    bool isActive = false, isComplete = false, isRegistered = false;
    bool shouldComplete = true, isGlobalPausable = false, affectedByTimeCheats = false;

    void Activate();
    void Deactivate();
    void EndLoop();
    void Reset();
};

// All that counts down, in game time, and the time that the program spent in the background.
class Timers : public BaseSingleton<Timers> {
public:
    // A timer counts from the next frame on.
    void RegisterTimer(std::shared_ptr<ITimer> timer);
    void UnregisterTimer(const std::shared_ptr<ITimer>& timer);
    void ClearUnregisteredTimers();

    // Holds those timers that can be paused.
    void SetTimerGlobalPausable(const std::shared_ptr<ITimer>& timer);
    void GlobalPause() { globalPauseCount++; }
    void ResumeGlobalPause() { globalPauseCount--; }
    bool IsGlobalPaused() const { return globalPauseCount > 0; }
    void Reset();

    // Takes timers in and out without moving any.
    void TickTimersByCheat(float seconds);

    void DestroySingleton() override;

private:
    using List = std::vector<std::shared_ptr<ITimer>>;

    List registeredTimers, registeredPausableTimers;
    List pendingRegisteredTimers, pendingRegisteredPausableTimers;
    Ref<Object> updater;
    int32_t globalPauseCount = 0;

    void OnInitialize() override;
    void TickTimers(float seconds, bool advance = true);
};

// TimerExtensions
inline void SafeClear(const std::shared_ptr<Timer>& timer) {
    if (timer) timer->Clear();
}

}  // namespace keepfront
