#pragma once

#include "game/data/fighters/BuildingUpgradeData.h"

namespace keepfront {

// An upgrade that can be bought. The definition's own is never bought: each building gets copies, which know
// their price and state.
class BuildingUpgradeItemData : public BuildingUpgradeData {
public:
    int64_t cost = 0;
    CurrencyType costCurrencyType = CurrencyType::Reconnaissance;
    FIELDS_OF(BuildingUpgradeData, cost, costCurrencyType)

    UpgradeItemState upgradeState = UpgradeItemState::Disabled;

    BuildingUpgradeItemData() = default;
    BuildingUpgradeItemData(const BuildingUpgradeItemData& other);

    // The price with all that changes it.
    GameEffectValue& EffectiveCost() const;
    float Cost() const;        // what is paid: rounded up, never negative
    int64_t BaseCost() const;  // rounded towards zero

    bool IsDisabled() const { return upgradeState == UpgradeItemState::Disabled; }
    bool IsPurchased() const { return isPurchased; }
    bool IsAvailable() const { return !isPurchased; }
    void SetPurchased(bool purchased) { isPurchased = purchased; }
    bool IsEnoughCurrency() const;

    // Whether it switches a weapon of the building, on or off, and whether it takes one away.
    bool HasWeaponUpgrade() const;
    bool HasWeaponRemoval() const;

private:
    bool isPurchased = false;
    mutable std::optional<GameEffectValue> effectiveCost;  // made of `cost` when first asked for
};

// One level of the tree, with its two options.
struct BuildingUpgradeLevelData {
    std::unique_ptr<BuildingUpgradeItemData> upgradeA, upgradeB;
    UpgradePathType pathType = UpgradePathType::AND;
    // For an option that has no price of its own.
    int64_t cost = 0;
    CurrencyType costCurrencyType = CurrencyType::Reconnaissance;
    FIELDS(upgradeA, upgradeB, pathType, cost, costCurrencyType)

    bool isLocked = true;

    BuildingUpgradeLevelData() = default;
    BuildingUpgradeLevelData(const BuildingUpgradeLevelData& other);
    BuildingUpgradeLevelData(BuildingUpgradeLevelData&&) = default;
    BuildingUpgradeLevelData& operator=(BuildingUpgradeLevelData other) noexcept;

    bool IsUpgradePurchased() const {
        return (upgradeA && upgradeA->IsPurchased()) || (upgradeB && upgradeB->IsPurchased());
    }
};

}  // namespace keepfront
