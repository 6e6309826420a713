/*
 * Queues requests and sends them from a routine that ends when the queue is empty. Enqueue places
 * or merges a request and starts the routine if it isn't running; Update takes requests from the
 * front and spaces them by the time of the last one. Ids, the pause flag and the sent event are
 * shared by all dispatchers of the process, while each has its own queue.
 */
#include "dormant/services/BaseRequestDispatcher.h"

#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/time/CoroutineRunner.h"

namespace keepfront {

struct Dispatching {
    uint32_t nextId = 0;
    bool isPaused = false;
    Event<uint32_t> requestSent;
};
static ProcessState<Dispatching> state;

BaseRequestContainer::BaseRequestContainer() : Id(state->nextId++) {}

bool BaseRequestDispatcher::IsPaused() { return state->isPaused; }
Event<uint32_t>& BaseRequestDispatcher::RequestSent() { return state->requestSent; }

BaseRequestDispatcher::BaseRequestDispatcher() : lastRequestTime(Time::RealNow()) {
    MessageRelay::Register<DispatcherEvents, SaveEvent>(this);
}

void BaseRequestDispatcher::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == DispatcherEvents::ClearQueue) ClearRequests();
    if (message == SaveEvent::Pause) BlockNewRequests();
    if (message == SaveEvent::Resume) AllowNewRequests();
}

void BaseRequestDispatcher::ClearRequests() {
    requestQueue.clear();
    // Starts the waiting time afresh, so the next request waits a full interval after a clearing.
    lastRequestTime = Time::RealNow();
}

// Blocks every dispatcher and not just this one; requests already in a queue still go out.
void BaseRequestDispatcher::BlockNewRequests() { state->isPaused = true; }
void BaseRequestDispatcher::AllowNewRequests() { state->isPaused = false; }

std::vector<uint32_t> BaseRequestDispatcher::Enqueue(Request request, bool force) {
    if (!request) {
        LogError(*this, "Trying to queue null request! Ignoring this queue attempt.");
        return {};
    }
    if (IsPaused() && !force) {
        LogWarning(*this, "Trying to queue request `{}` while the dispatch is paused. Ignoring this request.",
                   TypeName(typeid(*request)));
        return {};
    }
    std::vector<uint32_t> ids = Place(request);
    // Placing comes first, because the routine ends when it finds the queue empty. While it runs,
    // it picks up new requests itself.
    if (!IsRunning() && !requestQueue.empty()) updating = CoroutineRunner::RunCoroutine(Update());
    return ids;
}

std::vector<uint32_t> BaseRequestDispatcher::Place(const Request& request) {
    std::vector<uint32_t> ids{request->Id};
    Request existing = request->IsUpdateable() ? CheckIfRequestWithSpaceExistsInQueue(*request) : nullptr;
    // False means that the waiting request has taken in the new one, which is then not queued; the
    // caller gets the id of the waiting one.
    if (existing && !UpdateRequest(*existing, *request)) return {existing->Id};
    requestQueue.push_back(request);
    if (existing || !request->IsUpdateable()) return ids;
    for (const Request& part : SplitRequest(*request)) {
        requestQueue.push_back(part);
        ids.push_back(request->Id);
    }
    return ids;
}

BaseRequestDispatcher::Request BaseRequestDispatcher::CheckIfRequestWithSpaceExistsInQueue(
    const BaseRequestContainer& request) const {
    auto fits = [&](const Request& one) { return one->Equals(request) && RequestHasSpace(*one); };
    auto found = std::ranges::find_if(requestQueue, fits);
    return found == requestQueue.end() ? nullptr : *found;
}

Routine BaseRequestDispatcher::Update() {
    // Requests enqueued later in the same frame can still join a waiting one before the first is
    // sent.
    co_await NextFrame();
    while (!requestQueue.empty()) {
        // The time is checked only at each wake-up: with 1 second between requests and 0.4 between
        // updates, checks at about 0.4 and 0.8 fail and the request goes out at about 1.2.
        if (Time::RealNow() - lastRequestTime > MinSecondsBetweenRequests()) {
            Request next = requestQueue.front();
            // Taken out before it is sent, so a request enqueued during the dispatch can't merge
            // into it; next keeps it alive.
            requestQueue.pop_front();
            DispatchRequest(*next);
            state->requestSent(next->Id);
            lastRequestTime = Time::RealNow();
        }
        co_await Seconds(MinSecondsBetweenUpdates());
    }
}

}  // namespace keepfront
