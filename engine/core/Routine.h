#pragma once

// Work that goes on over many frames:
//
//     Routine Blink() {
//         while (true) {
//             lamp->SetActive(!lamp->IsActive());
//             co_await Seconds(0.5f);
//         }
//     }
//     RoutineHandle blinking = Start(Blink());     // in a component: ends with it
//     RoutineHandle saving = Routines::Start(Save());  // belongs to nobody
//
// The first step runs inside the start call. A routine awaits the next frame, a time, or another routine:
// `co_await Other()` runs it as part of this one, and goes on in the same frame when it didn't have to wait.

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <utility>

namespace keepfront {

class RoutineHandle;
struct RoutineRecord;

class Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default;  // nothing to do
    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine() {
        if (handle) handle.destroy();
    }

    bool await_ready() const { return !handle; }
    bool await_suspend(Handle parent);
    void await_resume() const;

private:
    friend class Routines;
    explicit Routine(Handle handle) : handle(handle) {}
    Handle handle;
};

// What a routine waits for. Made by the types below.
struct Wait {
    enum class For { NextFrame, NextPicture, FrameEnd, Time, RealTime, PhysicsStep, Routine };
    For kind = For::NextFrame;
    double until = 0;

    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle routine) const;
    void await_resume() const {}
};

struct NextFrame : Wait {};
// The first frame after the next picture: the player has seen what there is.
struct NextPicture : Wait {
    NextPicture() : Wait{For::NextPicture} {}
};
struct FrameEnd : Wait {
    FrameEnd() : Wait{For::FrameEnd} {}
};
struct PhysicsStep : Wait {
    PhysicsStep() : Wait{For::PhysicsStep} {}
};
// Of game time. Also none at all: then the next frame.
struct Seconds : Wait {
    explicit Seconds(float seconds);
};
struct RealSeconds : Wait {
    explicit RealSeconds(float seconds);
};

// A routine that was started. Awaiting it resumes when it has ended, in the next frame if it has ended
// already. A routine that was stopped resumes nobody; one that failed fails whoever awaits it.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(RoutineRecord* record);
    RoutineHandle(const RoutineHandle& other) : RoutineHandle(other.record) {}
    RoutineHandle(RoutineHandle&& other) noexcept : record(std::exchange(other.record, nullptr)) {}
    RoutineHandle& operator=(RoutineHandle other) noexcept {
        std::swap(record, other.record);
        return *this;
    }
    ~RoutineHandle();

    bool IsRunning() const;
    void Stop() const;
    explicit operator bool() const { return record; }
    bool operator==(const RoutineHandle& other) const { return record == other.record; }

    struct Awaiter;
    Awaiter operator co_await() const;

private:
    friend struct RoutineRecord;
    RoutineRecord* record = nullptr;
};

struct RoutineHandle::Awaiter {
    RoutineHandle awaited;

    bool await_ready() const { return !awaited; }
    void await_suspend(Routine::Handle waiter);
    void await_resume() const;
};

class Routines {
public:
    static RoutineHandle Start(Routine routine);

    // Start in two steps, for owners who must know the routine before it runs.
    static RoutineHandle Prepare(Routine routine);
    static void Run(const RoutineHandle& routine);

    // Called by the frame, each at its place.
    static void ResumeFrame();
    static void ResumePhysicsStep();
    static void ResumeFrameEnd();

    // All that are still under way.
    static int Count();
};

struct Routine::promise_type {
    RoutineRecord* record = nullptr;
    Handle parent;
    std::exception_ptr failure;

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() const noexcept { return {}; }
    std::suspend_always final_suspend() const noexcept { return {}; }
    void return_void() const {}
    void unhandled_exception() { failure = std::current_exception(); }
};

}  // namespace keepfront
