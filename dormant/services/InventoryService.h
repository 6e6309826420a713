#pragma once

#include "framework/services/IService.h"
#include "game/meta/progression/InventorySaveComponent.h"

#include <unordered_map>

namespace keepfront {

// Answers what the player has.
class InventoryService : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override {}

    InventorySaveComponent& SaveComponent() const { return *saveComponent; }
    bool IsItemInInventory(const InventoryCategory& category, const std::string& staticId) const;
    size_t GetQuantityInInventory(const InventoryCategory& category, const std::string& staticId) const;

    // What each item was that the player had at the start.
    const std::unordered_map<std::string, std::string>& InstanceIdToStaticIdMap() const {
        return instanceIdToStaticIdMap;
    }

private:
    InventorySaveComponent* saveComponent = nullptr;
    std::unordered_map<std::string, std::string> instanceIdToStaticIdMap;
};

}  // namespace keepfront
