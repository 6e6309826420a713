#pragma once

#include "framework/messaging/Message.h"

#include <functional>
#include <memory>

namespace keepfront {

// What the TimeManager ticks once a frame, as long as it is registered.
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
    // From now on the TimeManager's global pause holds it.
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

// TimerExtensions
inline void SafeClear(const std::shared_ptr<Timer>& timer) {
    if (timer) timer->Clear();
}

}  // namespace keepfront
