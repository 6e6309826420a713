#pragma once

#include "framework/triggers/ContextTriggerData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/GameplayUnlockEvent.h"

namespace keepfront {

// A condition of an achievement. It counts anew at each of its messages, and is fulfilled by at least the
// target. What it counts in steps of its own, it adds in `HandleMessage`.
class GameCondition : public ContextTriggerData {
public:
    bool IsFulfilled() override { return currentValue >= targetValue; }
    void Dispose() override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    explicit GameCondition(std::vector<Message> messages) : messages(std::move(messages)) {}

    void OnInitialize() override;
    virtual int32_t Target() { return 1; }
    virtual int32_t Count() { return 0; }
    bool Hears(const Message& message) const { return std::ranges::count(messages, message) > 0; }

private:
    std::vector<Message> messages;
};

// Nobody is told of it when it is fulfilled: it holds or not when another condition of its achievement
// reports.
class StateCondition : public GameCondition {
public:
    bool IsFulfilled() override { return isHolding; }

protected:
    using GameCondition::GameCondition;
    bool isHolding = false;
};

}  // namespace keepfront
