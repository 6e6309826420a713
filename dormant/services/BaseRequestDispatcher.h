#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "engine/core/Routine.h"
#include "framework/messaging/MessageRelay.h"

namespace keepfront {

ENUM(DispatcherEvents, ClearQueue)
ENUM(SaveEvent, Pause, Resume)

// Something to be sent.
class BaseRequestContainer {
public:
    BaseRequestContainer();
    virtual ~BaseRequestContainer() = default;

    const uint32_t Id;
    virtual bool IsUpdateable() const = 0;
    virtual bool Equals(const BaseRequestContainer& other) const = 0;
    virtual void Dispatch() = 0;
};

// Sends requests one after another, with a pause between them. An updateable request joins an equal one that
// still waits and has room.
class BaseRequestDispatcher : public IMessageObserver {
public:
    using Request = std::shared_ptr<BaseRequestContainer>;

    BaseRequestDispatcher();
    ~BaseRequestDispatcher() override { updating.Stop(); }

    // The ids under which the request will be sent. While new requests are blocked, only forced ones count.
    std::vector<uint32_t> Enqueue(Request request, bool force = false);
    void ClearRequests();
    void BlockNewRequests();
    void AllowNewRequests();

    bool IsRunning() const { return updating.IsRunning(); }
    size_t RequestQueueCount() const { return requestQueue.size(); }
    static bool IsPaused();
    static Event<uint32_t>& RequestSent();

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    virtual float MinSecondsBetweenRequests() const = 0;
    virtual float MinSecondsBetweenUpdates() const = 0;
    // What doesn't fit into the request goes into new ones.
    virtual std::vector<Request> SplitRequest(BaseRequestContainer& request) = 0;
    virtual bool RequestHasSpace(const BaseRequestContainer& request) const = 0;
    // True when the new request must be sent as well.
    virtual bool UpdateRequest(BaseRequestContainer& existing, BaseRequestContainer& request) = 0;

    virtual Request CheckIfRequestWithSpaceExistsInQueue(const BaseRequestContainer& request) const;
    virtual void DispatchRequest(BaseRequestContainer& request) { request.Dispatch(); }

private:
    std::deque<Request> requestQueue;
    double lastRequestTime;
    RoutineHandle updating;

    std::vector<uint32_t> Place(const Request& request);
    Routine Update();
};

}  // namespace keepfront
