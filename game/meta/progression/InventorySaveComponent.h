#pragma once

// The game gives nothing to collect, so this save stays empty.

#include "engine/core/Ordered.h"
#include "framework/save/SaveComponentTemplate.h"

#include <vector>

namespace keepfront {

struct InventoryCategory {
    std::string internalConstant;

    InventoryCategory(std::string name) : internalConstant(std::move(name)) {}
    InventoryCategory(const char* name) : internalConstant(name) {}
};

struct InventoryServiceData : BaseSaveData {
    using Instances = std::vector<std::string>;
    using Items = OrderedMap<std::string, Instances>;  // by their static ids: what they are
    OrderedMap<std::string, Items> inventorySaveData;  // by category
    FIELDS_OF(BaseSaveData, inventorySaveData)
};

// What the player has collected, item by item.
class InventorySaveComponent : public SaveComponentTemplate<InventoryServiceData> {
public:
    using Instances = InventoryServiceData::Instances;
    using Items = InventoryServiceData::Items;

    std::string SaveFileName() const override { return "Inventory.gd"; }
    uint32_t TargetVersion() const override { return 1; }

    void AddItem(const InventoryCategory& category, const std::string& staticId,
                 const std::string& instanceId);
    void AddItems(const InventoryCategory& category, const std::string& staticId,
                  const Instances& instanceIds);
    void RemoveItem(const InventoryCategory& category, const std::string& staticId,
                    const std::string& instanceId);
    void RemoveItems(const InventoryCategory& category, const std::string& staticId,
                     const Instances& instanceIds);

    // Nothing where there never was any.
    const OrderedMap<std::string, Items>& GetInventory() { return SaveData().inventorySaveData; }
    Items* GetInventoryForCategory(const InventoryCategory& category);
    Instances* GetInventoryForCategoryAndStaticId(const InventoryCategory& category,
                                                  const std::string& staticId);
};

}  // namespace keepfront
