/*
 * Delivers each message to the observers registered for its enumeration type. Dispatch puts it in
 * a queue, and the outermost call empties that queue in order through Deliver, which walks a copy
 * of the observer list. Observers may therefore register, unregister, dispatch or be destroyed
 * while a message is handled.
 */
#include "framework/messaging/MessageRelay.h"

#include "engine/core/TypeName.h"

namespace keepfront {

IMessageObserver::~IMessageObserver() {
    if (!wasRegistered || !MessageRelay::IsInstanceActive()) return;
    MessageRelay::UnregisterFromAll(this);
    // Its successor may get the same address.
    std::ranges::replace(MessageRelay::Instance().activeObservers, this, nullptr);
}

static bool Holds(const std::vector<IMessageObserver*>& list, const IMessageObserver* observer) {
    return std::ranges::find(list, observer) != list.end();
}

void MessageRelay::Register(IMessageObserver* observer, const std::type_info& type) {
    if (!observer) return;
    Observers& list = registeredObservers[&type];
    if (!Holds(list, observer)) {
        list.push_back(observer);
        observer->wasRegistered = true;
    } else if (warn) {
        warn(fmt::format(
            "Attempted to register {0} to Messages of type {1} more than once. Observers can only "
            "be registered to a specific type once.",
            TypeName(typeid(*observer)), TypeName(type)));
    }
}

void MessageRelay::Unregister(IMessageObserver* observer, const std::type_info& type) {
    if (auto list = registeredObservers.find(&type); list != registeredObservers.end())
        std::erase(list->second, observer);
}

void MessageRelay::UnregisterFromAll(IMessageObserver* observer) {
    for (auto& [type, list] : Instance().registeredObservers) std::erase(list, observer);
}

void MessageRelay::SetDebugFunctions(std::function<void(const std::string&)> logWarning) {
    Instance().warn = std::move(logWarning);
}

void MessageRelay::Dispatch(MessageData message) {
    messages.push_back(std::move(message));
    if (processingMessages) return;

    // Also when an observer fails. What is still queued then comes with the next message.
    struct Busy {
        bool& flag;
        explicit Busy(bool& flag) : flag(flag) { flag = true; }
        ~Busy() { flag = false; }
    } busy(processingMessages);
    while (!messages.empty()) {
        // Taken out before delivery, so an observer that throws does not cause the same message to
        // be delivered again.
        MessageData next = std::move(messages.front());
        messages.pop_front();
        Deliver(next);
    }
}

void MessageRelay::Deliver(const MessageData& message) {
    auto found = registeredObservers.find(message.message.Type());
    if (found == registeredObservers.end()) return;
    // This reference holds during delivery: new types may rehash the map without moving its
    // elements, and Unregister empties lists but never erases them.
    const Observers& registered = found->second;
    activeObservers = registered;
    for (size_t i = 0; i < activeObservers.size(); i++) {
        IMessageObserver* observer = activeObservers[i];
        // If A, B and C are registered and A leaves, B moves to place 0, so at i = 1 the quick
        // test fails and the search finds it. Whoever first registers during delivery is not in
        // the copy and hears only later messages.
        bool isInPlace = i < registered.size() && registered[i] == observer;  // nobody before it has left
        if (observer && (isInPlace || Holds(registered, observer)))
            observer->HandleMessage(message.message, message.data);
    }
}

}  // namespace keepfront
