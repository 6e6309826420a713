#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ordered.h"
#include "framework/services/ComponentInitialization.h"

#include <typeindex>

namespace keepfront {

// Runs the units of the start-up, one of each class, in the order in which they were added.
class ComponentInitializationManager {
public:
    Event<> onComponentInitializationCompleted;  // each time a unit has finished

    void AddComponentInitialization(std::unique_ptr<ComponentInitialization> unit);
    void AddComponentInitializations(std::vector<std::unique_ptr<ComponentInitialization>> units);

    Routine StartInitialization();
    void StopInitialization();
    void ResetAll();

    bool IsDone() const { return isDone; }
    // From 0 to 1, up to the first unit that hasn't finished.
    float GetCompletionProgress() const;
    // A unit that was never added counts as completed.
    bool IsComponentInitializationCompleted(std::type_index unit) const;

private:
    friend class ComponentInitialization;
    struct Entry {
        std::unique_ptr<ComponentInitialization> unit;
        bool isCompleted = false;
    };
    OrderedMap<std::type_index, Entry> entries;
    bool isDone = false;

    void ComponentInitializationDone(ComponentInitialization& unit);
    void MarkUnfinished(ComponentInitialization& unit);
};

}  // namespace keepfront
