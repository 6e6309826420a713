#pragma once

#include "game/data/effects/GameEffectValue.h"
#include "game/data/fighters/BuildingData.h"
#include "game/entities/EntityWithWeaponSlots.h"

namespace keepfront {

struct BuildingSavedData;
struct PurchasedUpgrade;
class UpgradePrice;

// What the player has put money into: it is improved level by level, and sold for most of what it has cost.
class EntityWithUpgrades : public EntityWithWeaponSlots {
public:
    EntityWithUpgrades();
    ~EntityWithUpgrades() override;

    const BuildingData* data = nullptr;
    std::string buildingType;     // the data's name
    BuildingSavedData* Record();  // in the save of the run, if it has one there

    // -- its upgrades ------------------------------------------------------------------

    std::vector<BuildingUpgradeLevelData> upgrades;  // copies, with prices and states of their own
    int32_t currentUpgradeLevel = 0;                 // how many levels have been entered
    bool areUpgradesVisible = true, areUpgradesInteractable = true;
    BuildingUpgradeItemData* Option(int32_t levelIndex, int32_t itemIndex) const;  // item 0 is A, 1 is B

    // Pays for it, and keeps it in the save.
    void BuyUpgrade(int32_t levelIndex, int32_t itemIndex);
    void LoadUpgrades(const std::vector<PurchasedUpgrade>& purchased);
    void UpdateUpgradeData();  // what can be bought now

    Event<int32_t, int32_t> OnUpgradeApply;  // level and item
    Event<> OnUpdateEvent;                   // a figure has changed
    Event<> OnFullyUpgradedEvent;            // once

    // For signs above the building: an upgrade can be bought now, or all that are left.
    bool isUpgradableAndHasResources = false, isFullyUpgradable = false;
    bool isFullyUpgraded = false;
    void CheckUpgradeState();

    // -- its price ---------------------------------------------------------------------

    std::string AssociatedBlueprintType;  // the card it was paid with
    bool fullySet = false;                // it can no longer be taken back, only sold
    void FullySet() { fullySet = true; }
    bool IsSellable() const { return data->sellable; }
    bool IsCancellable() const { return data->cancellable && !fullySet; }

    void SetSellPrice(const GameEffectValue& value, CurrencyType currency);
    int64_t SellPrice() const { return sellPrice.LongValue(); }  // what was paid for it
    CurrencyType SellCurrencyType() const { return sellCurrencyType; }
    float GetSellPrice() const;  // what selling it pays: most of that, and of what its upgrades have cost
    void Sell();
    void Cancel();             // gives everything back, also the card
    void CancelButtonClick();  // if it still can, and the hand of cards shows again

    // -- as an entity ------------------------------------------------------------------

    const std::string& GetEntityType() const override { return buildingType; }
    void CleanUp() override;
    void VisitEffectHandlers(bool onlyEnabled, const HandlerVisit& visit) override;
    std::vector<const IGameEffectParent*> GetCompleteListOfAppliedGameEffectSources() override;

protected:
    GameEffectValue sellPrice;
    void CopyUpgrades();
    void RemoveAndDestroyEntityNow();

private:
    CurrencyType sellCurrencyType = CurrencyType::Supply;
    std::vector<std::unique_ptr<UpgradePrice>> prices;
    bool isFullyUpgradedEventHappened = false;

    void ApplyUpgrade(int32_t levelIndex, int32_t itemIndex);
    void UpdateLevel(int32_t levelIndex);
    bool AreAllUpgradesPayable() const;
};

}  // namespace keepfront
