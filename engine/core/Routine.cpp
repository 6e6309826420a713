/*
 * Runs coroutines in steps, from one wait to the next. Step resumes the innermost coroutine of a
 * record, Queue then files the record under its kind of wait, and the Resume calls of the frame
 * pick it up again. A Routine awaited directly shares its parent's record, while one awaited by
 * handle has its own and wakes its waiters when it ends. Handles count the holders of a record,
 * and when the last one goes, the routine is stopped and freed.
 */
#include "engine/core/Routine.h"

#include "engine/core/HoldWhile.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"

#include <vector>

namespace keepfront {

// A started routine: the outermost one, and the innermost that its awaits have led to.
struct RoutineRecord {
    enum class State { Running, Done, Failed, Stopped };

    Routine::Handle outermost, innermost;
    State state = State::Running;
    // True while the coroutine is executing. Its frames can't be destroyed then, so Stop leaves
    // that to Step.
    bool stepping = false;
    int32_t holders = 0;
    Wait wait;
    int64_t waitsSince = 0, picture = 0;  // the frame in which the wait began, and the picture after it
    std::function<bool()> heldWhile;
    std::vector<RoutineHandle> waiters;  // who goes on when this one has ended
    // Copied out of the promise, so that those who await later can still be told after the frames
    // are gone.
    std::exception_ptr failure;

    static RoutineRecord* Of(const RoutineHandle& handle) { return handle.record; }
};
using State = RoutineRecord::State;

struct RoutineLists {
    std::vector<RoutineHandle> frame, physicsStep, frameEnd;
    std::vector<RoutineHandle> walked;  // kept for its room

    // One that waits for another and holds it would keep both for ever.
    ~RoutineLists() {
        for (auto* list : {&frame, &physicsStep, &frameEnd}) {
            for (const RoutineHandle& routine : std::exchange(*list, {})) routine.Stop();
        }
    }
};
static ProcessState<RoutineLists> lists;

static int running = 0;

static void Leave(RoutineRecord* record, State end) {
    // Counted down once, however often a record is left: later calls no longer find it Running.
    if (record->state == State::Running) running--;
    record->state = end;
    // No waiter is resumed. One whose last handle was in this list is stopped in its turn.
    if (end == State::Stopped) std::exchange(record->waiters, {});
}

// The frames go, and with them whatever the routine awaited inside.
static void FreeFrames(RoutineRecord* record) {
    // The handle is cleared before the frames go, so a nested call finds nothing to destroy twice.
    if (auto frames = std::exchange(record->outermost, {})) frames.destroy();
}

RoutineHandle::RoutineHandle(RoutineRecord* record) : record(record) {
    if (record) record->holders++;
}

RoutineHandle::~RoutineHandle() {
    if (!record || --record->holders > 0) return;
    Leave(record, State::Stopped);
    record->holders++;  // its frames may hold and drop a handle to itself
    FreeFrames(record);
    delete record;
}

bool RoutineHandle::IsRunning() const { return record && record->state == State::Running; }

void RoutineHandle::Stop() const {
    if (!IsRunning()) return;
    // Waiters and frames may drop the other handles to this record; this one keeps it alive until
    // the end of the call.
    RoutineHandle keep = *this;
    Leave(record, State::Stopped);
    if (!record->stepping) FreeFrames(record);
}

static void Queue(RoutineRecord* record) {
    record->waitsSince = Time::Frame();
    record->picture = Time::Picture();
    switch (record->wait.kind) {
        case Wait::For::FrameEnd:
            lists->frameEnd.emplace_back(record);
            break;
        case Wait::For::PhysicsStep:
            lists->physicsStep.emplace_back(record);
            break;
        case Wait::For::Routine:
            break;  // the awaited routine will call
        default:
            lists->frame.emplace_back(record);
    }
}

static bool IsHeld(const RoutineRecord& record) { return record.heldWhile && record.heldWhile(); }
static void GoOn(RoutineRecord* record);

// Runs until the next wait. Ended inner routines hand over to those who awaited them.
static void Step(RoutineRecord* record) {
    RoutineHandle keep(record);
    record->stepping = true;
    record->innermost.resume();
    // With A awaiting B awaiting C, the end of C resumes B, and if B ends as well, A, all in this
    // step. The outermost has no parent, so it ends the loop.
    while (record->state == State::Running && record->innermost.done() &&
           record->innermost != record->outermost) {
        record->innermost = record->innermost.promise().parent;
        record->innermost.resume();
    }
    record->stepping = false;
    if (record->state == State::Stopped) return FreeFrames(record);
    if (!record->outermost.done()) return Queue(record);

    // Taken before FreeFrames, which destroys the promise that holds it.
    record->failure = record->outermost.promise().failure;
    Leave(record, record->failure ? State::Failed : State::Done);
    FreeFrames(record);
    if (record->failure) {
        try {
            std::rethrow_exception(record->failure);
        } catch (const std::exception& error) {
            Log::Error("a routine failed: {}", error.what());
        } catch (...) {
            Log::Error("a routine failed");
        }
    }
    // They go on inside this call, in the order in which they began to wait.
    for (const RoutineHandle& waiter : std::exchange(record->waiters, {})) {
        if (waiter.IsRunning()) GoOn(RoutineRecord::Of(waiter));
    }
}

// Who is held goes on in the first frame in which he isn't.
static void GoOn(RoutineRecord* record) {
    if (!IsHeld(*record)) return Step(record);
    // The routine it awaited has ended and won't call again, so from now on the frame list has to
    // bring it back.
    record->wait = NextFrame();
    Queue(record);
}

// -- starting -------------------------------------------------------------------

RoutineHandle Routines::Prepare(Routine routine) {
    if (!routine.handle) return {};
    auto* record = new RoutineRecord();
    // The record takes over the coroutine; left in the parameter, it would be destroyed when that
    // goes.
    record->outermost = record->innermost = std::exchange(routine.handle, {});
    record->outermost.promise().record = record;
    running++;
    return RoutineHandle(record);
}

void Routines::Run(const RoutineHandle& routine) {
    if (routine.IsRunning()) Step(RoutineRecord::Of(routine));
}

RoutineHandle Routines::Start(Routine routine) {
    RoutineHandle handle = Prepare(std::move(routine));
    Run(handle);
    return handle;
}

void HoldWhile(const RoutineHandle& routine, std::function<bool()> test) {
    // The test holds the whole record, inner routines included. An empty one lifts the hold.
    if (routine.IsRunning()) RoutineRecord::Of(routine)->heldWhile = std::move(test);
}

int Routines::Count() { return running; }

// -- resuming ---------------------------------------------------------------------

static bool IsOver(const RoutineRecord& record) {
    // Even a wait of no length lasts until another frame: begun in frame 10, it ends in 11 at the
    // earliest.
    if (record.waitsSince >= Time::Frame()) return false;
    switch (record.wait.kind) {
        case Wait::For::NextPicture:
            return record.picture < Time::Picture();
        case Wait::For::Time:
            return Time::Now() >= record.wait.until;
        case Wait::For::RealTime:
            return Time::RealNow() >= record.wait.until;
        default:
            return true;
    }
}

void Routines::ResumeFrame() {
    auto walked = std::exchange(lists->walked, {});
    // The list is swapped for an empty one, so routines queued during the walk wait for the next
    // call instead of being visited in this one.
    std::swap(walked, lists->frame);
    for (RoutineHandle& routine : walked) {
        if (!routine.IsRunning()) continue;
        RoutineRecord* record = RoutineRecord::Of(routine);
        bool isHeld = IsHeld(*record);
        // The end moves along by the length of the frame, on the clock that the wait goes by, so
        // time spent held doesn't use up the wait.
        if (isHeld)
            record->wait.until +=
                record->wait.kind == Wait::For::RealTime ? Time::RealDelta() : Time::Delta();
        if (!isHeld && IsOver(*record)) {
            Step(record);
        } else {
            lists->frame.push_back(std::move(routine));
        }
    }
    walked.clear();
    lists->walked = std::move(walked);
}

static void ResumeAll(std::vector<RoutineHandle>& list) {
    // Emptied before the walk: a routine that waits for the same thing again lands in the fresh
    // list and isn't run twice in one call.
    for (const RoutineHandle& routine : std::exchange(list, {})) {
        if (!routine.IsRunning()) continue;
        if (IsHeld(*RoutineRecord::Of(routine))) {
            list.push_back(routine);
        } else {
            Routines::Run(routine);
        }
    }
}

void Routines::ResumePhysicsStep() { ResumeAll(lists->physicsStep); }
void Routines::ResumeFrameEnd() { ResumeAll(lists->frameEnd); }

// -- awaiting -----------------------------------------------------------------------

// An inner routine begins at once; one that ends without waiting lets its parent go on.
bool Routine::await_suspend(Handle parent) {
    RoutineRecord* record = parent.promise().record;
    if (record->state != State::Running) return true;  // stopped in this very step
    // The links must stand before the resume, because the inner routine may wait or await at once
    // and looks up the record through its promise.
    handle.promise().parent = parent;
    handle.promise().record = record;
    record->innermost = handle;
    handle.resume();
    // True leaves the parent suspended, and Step resumes it when the inner routine is done.
    if (!handle.done() || record->state != State::Running) return true;
    record->innermost = parent;
    return false;
}

void Routine::await_resume() const {
    // The failure surfaces at the parent's co_await, where it can be caught; uncaught, it climbs
    // to the next parent in the same way.
    if (handle && handle.promise().failure) std::rethrow_exception(handle.promise().failure);
}

// Merely noted: Step queues the record when the coroutine has returned to it.
void Wait::await_suspend(Routine::Handle routine) const { routine.promise().record->wait = *this; }

// The clock starts where the object is made, not where it is awaited.
Seconds::Seconds(float seconds) : Wait{For::Time, Time::Now() + seconds} {}
RealSeconds::RealSeconds(float seconds) : Wait{For::RealTime, Time::RealNow() + seconds} {}

RoutineHandle::Awaiter RoutineHandle::operator co_await() const { return {*this}; }

void RoutineHandle::Awaiter::await_suspend(Routine::Handle waiter) {
    RoutineRecord* target = RoutineRecord::Of(awaited);
    RoutineRecord* record = waiter.promise().record;
    if (target->state == State::Done || target->state == State::Failed) {
        record->wait = NextFrame();
        return;
    }
    record->wait = {Wait::For::Routine};
    // A target already stopped takes no waiter, so this routine isn't resumed again and lasts just
    // as long as somebody holds it.
    if (target->state == State::Running) target->waiters.emplace_back(record);
}

void RoutineHandle::Awaiter::await_resume() const {
    if (awaited && RoutineRecord::Of(awaited)->failure)
        std::rethrow_exception(RoutineRecord::Of(awaited)->failure);
}

}  // namespace keepfront
