/*
 * Keeps collected items in nested maps: by category, then by static id, down to a list of instance
 * ids. Adding creates the levels that are missing, while removing and looking up go through Find
 * and create none. The methods for several items repeat the one for a single item.
 */
#include "game/meta/progression/InventorySaveComponent.h"

#include "engine/core/Log.h"

namespace keepfront {

void InventorySaveComponent::AddItem(const InventoryCategory& category, const std::string& staticId,
                                     const std::string& instanceId) {
    // Duplicates aren't checked: an instance id added twice is in the list twice.
    SaveData().inventorySaveData[category.internalConstant][staticId].push_back(instanceId);
    SetDirty();
}

void InventorySaveComponent::AddItems(const InventoryCategory& category, const std::string& staticId,
                                      const Instances& instanceIds) {
    for (const std::string& instanceId : instanceIds) AddItem(category, staticId, instanceId);
}

void InventorySaveComponent::RemoveItem(const InventoryCategory& category, const std::string& staticId,
                                        const std::string& instanceId) {
    auto fail = [&](const char* reason) {
        Log::Warning(
            "Unable to remove item with instance id {0} for static id {1} and category {2}. {3} in the save",
            instanceId, staticId, category.internalConstant, reason);
    };
    auto* items = SaveData().inventorySaveData.Find(category.internalConstant);
    // Both lookups are done before the branches, so that the warning can name the first level that
    // is missing.
    auto* instances = items ? items->Find(staticId) : nullptr;
    if (!items) {
        fail("Category does not exist");
    } else if (!instances) {
        fail("Static id does not exist");
    } else if (auto found = std::ranges::find(*instances, instanceId); found == instances->end()) {
        fail("Instance id not found");
    } else {
        // Only the first match goes: removing a from a, b, a leaves b, a. An emptied list stays
        // under its static id, so a later lookup gives an empty list rather than null.
        instances->erase(found);
    }
    SetDirty();
}

void InventorySaveComponent::RemoveItems(const InventoryCategory& category, const std::string& staticId,
                                         const Instances& instanceIds) {
    for (const std::string& instanceId : instanceIds) RemoveItem(category, staticId, instanceId);
}

// Gives the stored items themselves, not a copy.
InventorySaveComponent::Items* InventorySaveComponent::GetInventoryForCategory(
    const InventoryCategory& category) {
    Items* items = SaveData().inventorySaveData.Find(category.internalConstant);
    if (!items) Log::Warning("Failed to get category {0} in the inventory save", category.internalConstant);
    return items;
}

// Null if either the category or the static id is missing, and unlike the lookup by category it
// logs nothing.
InventorySaveComponent::Instances* InventorySaveComponent::GetInventoryForCategoryAndStaticId(
    const InventoryCategory& category, const std::string& staticId) {
    Items* items = SaveData().inventorySaveData.Find(category.internalConstant);
    return items ? items->Find(staticId) : nullptr;
}

}  // namespace keepfront
