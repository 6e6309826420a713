#pragma once

#include "framework/messaging/Message.h"
#include "framework/util/BaseSingleton.h"

#include <deque>
#include <functional>
#include <unordered_map>

namespace keepfront {

// Hears all messages of the enumerations for which it is registered.
class IMessageObserver {
public:
    IMessageObserver() = default;
    IMessageObserver(const IMessageObserver&) {}  // a copy is not registered
    IMessageObserver& operator=(const IMessageObserver&) { return *this; }
    virtual ~IMessageObserver();

    virtual void HandleMessage(const Message& message, const std::vector<Boxed>& data) = 0;

private:
    friend class MessageRelay;
    bool wasRegistered = false;
};

// The bus on which the parts of the program meet without knowing each other:
//
//     MessageRelay::Register<GameplayEvent, FtueEvent>(this);
//     MessageRelay::Dispatch(GameplayEvent::WaveBegin);
//
// What carries something is sent and read by its Signal.
// What is dispatched while a message is being delivered comes after it, before the outermost Dispatch
// returns.
class MessageRelay : public BaseSingleton<MessageRelay> {
public:
    template <class... Enums>
    requires(sizeof...(Enums) > 0) static void Register(IMessageObserver* observer) {
        (Instance().Register(observer, typeid(Enums)), ...);
    }
    template <class... Enums>
    requires(sizeof...(Enums) > 0) static void Unregister(IMessageObserver* observer) {
        (Instance().Unregister(observer, typeid(Enums)), ...);
    }
    static void UnregisterFromAll(IMessageObserver* observer);

    template <class E>
    static void Dispatch(E message, std::vector<Boxed> data = {}) {
        Instance().Dispatch(MessageData{message, std::move(data)});
    }

    // Who wants to hear that an observer registered twice.
    static void SetDebugFunctions(std::function<void(const std::string&)> logWarning);

private:
    friend class IMessageObserver;
    using Observers = std::vector<IMessageObserver*>;

    std::unordered_map<const std::type_info*, Observers> registeredObservers;
    Observers activeObservers;  // of the message under way
    std::deque<MessageData> messages;
    bool processingMessages = false;
    std::function<void(const std::string&)> warn;

    void OnInitialize() override {}
    void Register(IMessageObserver* observer, const std::type_info& type);
    void Unregister(IMessageObserver* observer, const std::type_info& type);
    void Dispatch(MessageData message);
    void Deliver(const MessageData& message);
};

}  // namespace keepfront
