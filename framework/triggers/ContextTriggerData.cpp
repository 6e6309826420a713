/*
 * Keeps a table from class name to reader function, filled as each condition class announces
 * itself, and looks names up there when a condition is read from JSON. Setting a value on a
 * condition then calls at most one of its two callbacks, progress or fulfilment.
 */
#include "framework/triggers/ContextTriggerData.h"

#include "engine/core/TypeName.h"

#include <map>

namespace keepfront {

// The map is built at the first call, so announcements made while statics are being initialized
// find it ready, whatever their order.
static std::map<std::string, ContextTriggerData::Reader, std::less<>>& Classes() {
    static std::map<std::string, ContextTriggerData::Reader, std::less<>> classes;
    return classes;
}

bool ContextTriggerData::Announce(const char* name, Reader read) {
    // False when the name is already taken; the first reader then stays.
    return Classes().emplace(name, read).second;
}

std::string ContextTriggerData::TypeName() const { return keepfront::TypeName(typeid(*this)); }

void ContextTriggerData::SetCurrentValue(int32_t value) {
    // An unchanged value reports no progress, but it does trigger again while the condition is
    // fulfilled.
    bool hasChanged = std::exchange(currentValue, value) != value;
    if (!IsFulfilled()) {
        if (hasChanged && OnProgressUpdated) OnProgressUpdated(*this, GetProgress());
    } else if (OnContextTriggered) {
        OnContextTriggered(*this);
    }
}

void ReadJson(const JsonReader& from, std::unique_ptr<ContextTriggerData>& trigger) {
    if (from.Members() != 1) return from.Mistake("expected one condition with its fields");
    auto found = Classes().find(from.Name(0));
    if (found == Classes().end()) return from[0].Mistake("there is no such condition");
    trigger = found->second(from[0]);
}

}  // namespace keepfront
