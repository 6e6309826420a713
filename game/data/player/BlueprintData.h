#pragma once

#include "framework/data/ManagedSubData.h"
#include "game/data/ContentRef.h"
#include "game/data/ids/CurrencyType.h"

namespace keepfront {

class BuildingData;

// A card from which one tower is built.
class BlueprintData : public ManagedSubData {
public:
    static constexpr std::string_view AnyFaction = "0";

    std::string factionType{AnyFaction};  // who may find it
    ContentRef<BuildingData> towersType;
    int64_t cost = 0;
    CurrencyType costCurrencyType = CurrencyType::Reconnaissance;
    int32_t rarityIndex = 0;  // from 1
    bool availableInBundles = true;
    FIELDS(factionType, towersType, cost, costCurrencyType, rarityIndex, availableInBundles)

    // Nothing when there is no such blueprint.
    static const BlueprintData* ResourceLoad(const std::string& id) {
        return Database::Find<BlueprintData>(id);
    }

    const BuildingData& GetBuildingData() const { return *towersType; }
    const std::vector<ContentRef<BuildingData>>& VariantOfTowerTypes() const;

    void Complete(const JsonReader& entry);
};

}  // namespace keepfront
