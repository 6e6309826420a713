/*
 * Awaits the units one after another and keeps for each a flag that says whether it has completed.
 * A unit calls back when its tasks are through, which sets the flag, raises the event and then
 * works out whether all are done. A unit that is reset loses its flag through MarkUnfinished and
 * runs again at the next StartInitialization.
 */
#include "framework/services/ComponentInitializationManager.h"

#include "engine/core/TypeName.h"
#include "framework/logging/LoggingExtensions.h"

namespace keepfront {

void ComponentInitializationManager::AddComponentInitialization(
    std::unique_ptr<ComponentInitialization> unit) {
    // The key is the class of the object itself, not the base class, so two units of one class
    // collide. The pointer must not be null.
    const std::type_info& type = typeid(*unit);
    if (entries.Contains(type))
        throw std::invalid_argument("The start-up has " + TypeName(type) + " already.");
    entries[type].unit = std::move(unit);
}

void ComponentInitializationManager::AddComponentInitializations(
    std::vector<std::unique_ptr<ComponentInitialization>> units) {
    for (auto& unit : units) AddComponentInitialization(std::move(unit));
}

Routine ComponentInitializationManager::StartInitialization() {
    isDone = false;
    if (entries.empty())
        LogError(*this,
                 "Nothing to initialize. Must add components to initialize before calling "
                 "StartInitialization.");
    for (auto& [type, entry] : entries) {
        ComponentInitialization::Callback done = [this](auto& unit) { ComponentInitializationDone(unit); };
        Routine running = entry.unit->StartInitialization(*this, std::move(done));
        co_await running;
    }
}

void ComponentInitializationManager::ComponentInitializationDone(ComponentInitialization& unit) {
    entries.At(typeid(unit)).isCompleted = true;
    // Listeners run before isDone is worked out, so at the last unit they still read false from
    // IsDone.
    onComponentInitializationCompleted();
    isDone = std::ranges::all_of(entries, [](auto& entry) { return entry.second.isCompleted; });
}

void ComponentInitializationManager::MarkUnfinished(ComponentInitialization& unit) {
    entries.At(typeid(unit)).isCompleted = false;
}

void ComponentInitializationManager::StopInitialization() {
    for (auto& [type, entry] : entries) entry.unit->Stop();
}

void ComponentInitializationManager::ResetAll() {
    for (auto& [type, entry] : entries) entry.unit->Reset();
}

float ComponentInitializationManager::GetCompletionProgress() const {
    float progress = 0;
    for (auto& [type, entry] : entries) {
        progress += entry.unit->PercentageDone();
        // Units run in order, so those behind an unfinished one add nothing. With three units, the
        // first done and the second at half, the result is 1.5 / 3 = 0.5.
        if (entry.unit->PercentageDone() < 1) break;
    }
    return entries.empty() ? 0 : progress / static_cast<float>(entries.size());
}

bool ComponentInitializationManager::IsComponentInitializationCompleted(std::type_index unit) const {
    const Entry* entry = entries.Find(unit);
    return !entry || entry->isCompleted;
}

}  // namespace keepfront
