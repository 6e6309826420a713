/*
 * Prices upgrade options, tells whether the player can pay for them, and copies options and
 * levels. Price questions go through EffectiveCost(), which makes its value from `cost` once and
 * keeps it, so `cost` must be set before the first of them. Copying an option is such a question
 * too, as the copy asks its source for BaseCost().
 */
#include "game/data/fighters/BuildingUpgradeItemData.h"

#include "game/data/effects/PriceOf.h"
#include "game/data/signals/RunningGame.h"

namespace keepfront {

// The state, the purchase and the kept price stay behind: the copy of a bought option is Disabled,
// unbought and makes its price anew.
BuildingUpgradeItemData::BuildingUpgradeItemData(const BuildingUpgradeItemData& other)
    : BuildingUpgradeData(other), cost(other.BaseCost()), costCurrencyType(other.costCurrencyType) {}

GameEffectValue& BuildingUpgradeItemData::EffectiveCost() const {
    if (!effectiveCost) effectiveCost.emplace(static_cast<float>(cost));
    return *effectiveCost;
}

float BuildingUpgradeItemData::Cost() const { return static_cast<float>(PriceOf(EffectiveCost())); }
int64_t BuildingUpgradeItemData::BaseCost() const { return EffectiveCost().LongValue(); }

bool BuildingUpgradeItemData::IsEnoughCurrency() const {
    // Only whole units count: at a Cost() of 100, 99.9 in hand is floored to 99 and does not
    // suffice.
    return std::floor(RunningGame::Get().currency(costCurrencyType)) >= Cost();
}

bool BuildingUpgradeItemData::HasWeaponUpgrade() const {
    return std::ranges::any_of(effects, [](auto& effect) {
        return effect->gameEffectTarget != GameEffectTarget::ChildOfAnotherBuilding &&
               std::ranges::any_of(effect->weaponEffects, [](auto& weapon) {
                   return weapon.IsWeaponAddition() || weapon.IsWeaponRemoval();
               });
    });
}

bool BuildingUpgradeItemData::HasWeaponRemoval() const {
    return std::ranges::any_of(effects, [](auto& effect) {
        return std::ranges::any_of(effect->weaponEffects, &WeaponEffectData::IsWeaponRemoval);
    });
}

template <class T>
static std::unique_ptr<T> CopyOf(const std::unique_ptr<T>& option) {
    return option ? std::make_unique<T>(*option) : nullptr;
}

BuildingUpgradeLevelData::BuildingUpgradeLevelData(const BuildingUpgradeLevelData& other)
    : upgradeA(CopyOf(other.upgradeA)), upgradeB(CopyOf(other.upgradeB)), pathType(other.pathType) {}

// Taken by value, so the old options die with the parameter. A level copied in arrives locked, one
// moved in keeps its isLocked.
BuildingUpgradeLevelData& BuildingUpgradeLevelData::operator=(BuildingUpgradeLevelData other) noexcept {
    std::swap(upgradeA, other.upgradeA);
    std::swap(upgradeB, other.upgradeB);
    pathType = other.pathType;
    isLocked = other.isLocked;
    return *this;
}

}  // namespace keepfront
