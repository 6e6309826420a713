#pragma once

#include "engine/core/Json.h"
#include "framework/messaging/MessageRelay.h"

#include <functional>
#include <memory>
#include <vector>

namespace keepfront {

struct ContextTriggerProgress {
    bool complete = false;
    bool isCount = false;  // it may be shown as "3/10"
    float current = 0, target = 0;

    bool operator==(const ContextTriggerProgress&) const = default;
};

ENUM(MultiConditionsOption, Permutative,  // any one condition is enough
     Aggregative)                         // all of them are needed

// A condition that watches messages by itself and tells its owner how it stands. Designers write it as its
// class and its fields: {"ReachWave": {"target": 10}}. Each such class announces itself:
//
//     CONTEXT_TRIGGER(ReachWave)
class ContextTriggerData : public IMessageObserver {
public:
    std::function<void(ContextTriggerData&)> OnContextTriggered;  // at every value while it is fulfilled
    std::function<void(ContextTriggerData&, const ContextTriggerProgress&)> OnProgressUpdated;  // before that
    std::vector<int32_t> Values;  // for its text

    // From here on it listens, until it is disposed of.
    void Initialize() {
        Values = GetValues();
        OnInitialize();
    }
    virtual void Dispose() {}

    virtual bool IsFulfilled() { return false; }
    virtual ContextTriggerProgress GetProgress() { return {}; }
    int32_t CurrentValue() const { return currentValue; }
    void SetCurrentValue(int32_t value);

    std::string TypeName() const;  // as designers write it

    using Reader = std::unique_ptr<ContextTriggerData> (*)(const JsonReader& from);
    static bool Announce(const char* name, Reader read);

protected:
    int32_t targetValue = 1, currentValue = 0;

    virtual std::vector<int32_t> GetValues() { return {targetValue}; }
    virtual void OnInitialize() = 0;
};

void ReadJson(const JsonReader& from, std::unique_ptr<ContextTriggerData>& trigger);

template <class T>
std::unique_ptr<ContextTriggerData> ReadContextTrigger(const JsonReader& from) {
    auto trigger = std::make_unique<T>();
    Read(from, *trigger);
    return trigger;
}

#define CONTEXT_TRIGGER(Class)                        \
    [[maybe_unused]] static const bool known##Class = \
        ContextTriggerData::Announce(#Class, ReadContextTrigger<Class>);

}  // namespace keepfront
