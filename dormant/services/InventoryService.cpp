/*
 * Answers questions about owned items from the inventory save component. Initialize also walks its
 * categories, items and instances once to build a reverse map from instance id to static id.
 */
#include "dormant/services/InventoryService.h"

#include "engine/core/Log.h"
#include "framework/save/SaveSystem.h"

namespace keepfront {

Routine InventoryService::Initialize(const Dependencies&) {
    saveComponent = SaveSystem::GetComponent<InventorySaveComponent>();
    for (auto& [category, items] : saveComponent->GetInventory()) {
        for (auto& [staticId, instances] : items) {
            for (const std::string& instance : instances) {
                // The first static id wins: emplace leaves an existing entry alone, and the repeat
                // is only logged.
                if (!instanceIdToStaticIdMap.emplace(instance, staticId).second)
                    Log::Warning("trying to add {0} to InstanceIdToStaticIdMap more than once.", instance);
            }
        }
    }
    co_return;
}

bool InventoryService::IsItemInInventory(const InventoryCategory& category,
                                         const std::string& staticId) const {
    // The returned pointer itself is the answer, non-null when the pair has an entry.
    return saveComponent->GetInventoryForCategoryAndStaticId(category, staticId);
}

size_t InventoryService::GetQuantityInInventory(const InventoryCategory& category,
                                                const std::string& staticId) const {
    const auto* instances = saveComponent->GetInventoryForCategoryAndStaticId(category, staticId);
    // Counts instances, so three copies of one item give 3 and an absent item gives 0.
    return instances ? instances->size() : 0;
}

}  // namespace keepfront
