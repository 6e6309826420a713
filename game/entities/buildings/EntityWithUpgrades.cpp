/*
 * Sells upgrades for a building and takes the building back for money. CopyUpgrades takes over the
 * levels and makes a price for each option; buying or loading goes through ApplyUpgrade, which
 * marks an option as purchased and adds its effects. UpdateUpgradeData then derives the state of
 * the options from currentUpgradeLevel, the purchases, the currencies and the running game, and
 * must run again after these change. Purchases and sell price also go into the record under
 * savedDataId, if there is one.
 */
#include "game/entities/buildings/EntityWithUpgrades.h"

#include "engine/scene/World.h"
#include "framework/audio/AudioManager.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/messaging/MessageRelay.h"
#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/RunOrders.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/InVain.h"
#include "game/entities/buildings/UpgradePrice.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffect.h"
#include "game/saved/ProgressSaveComponent.h"

namespace keepfront {

// unique_ptr must see the whole UpgradePrice where it destroys one, and its header is included
// here.
EntityWithUpgrades::EntityWithUpgrades() = default;
EntityWithUpgrades::~EntityWithUpgrades() = default;

BuildingSavedData* EntityWithUpgrades::Record() {
    return ProgressSaveComponent::Run().Buildings.Find(savedDataId);
}

void EntityWithUpgrades::CopyUpgrades() {
    // The prices are made from the options in upgrades, so both have to be renewed together.
    upgrades = data->upgrades;
    prices.clear();
    for (auto& level : upgrades) {
        for (auto* option : {&level.upgradeA, &level.upgradeB}) {
            if (*option) prices.push_back(std::make_unique<UpgradePrice>(*this, **option));
        }
    }
}

void EntityWithUpgrades::CleanUp() {
    prices.clear();
    EntityWithWeaponSlots::CleanUp();
}

BuildingUpgradeItemData* EntityWithUpgrades::Option(int32_t levelIndex, int32_t itemIndex) const {
    // A level out of range or an empty slot gives nullptr, and an itemIndex other than 0 means the
    // second option.
    if (levelIndex < 0 || levelIndex >= static_cast<int32_t>(upgrades.size())) return nullptr;
    const BuildingUpgradeLevelData& level = upgrades[levelIndex];
    return (itemIndex == 0 ? level.upgradeA : level.upgradeB).get();
}

// -- buying ----------------------------------------------------------------------------

static void Pay(CurrencyType type, float amount) {
    constexpr float DisplaySeconds = 1;
    CurrenciesService& currencies = Services::CurrenciesService();
    currencies.Add(CurrencySpace::Live, type, amount);
    currencies.VisuallyAdd(type, amount, 0, DisplaySeconds);
}

void EntityWithUpgrades::BuyUpgrade(int32_t levelIndex, int32_t itemIndex) {
    BuildingUpgradeItemData& option = *Option(levelIndex, itemIndex);
    // The option must exist, and whether the currency suffices is not tested here. The cost is
    // taken before the option's effects are added, so they cannot change it.
    Pay(option.costCurrencyType, -option.Cost());
    if (BuildingSavedData* record = Record())
        record->PurchasedUpgrades.push_back({.Index = itemIndex, .Level = levelIndex});
    ApplyUpgrade(levelIndex, itemIndex);
    UpdateUpgradeData();
    PlaySound("UI_Upgrade");
}

void EntityWithUpgrades::LoadUpgrades(const std::vector<PurchasedUpgrade>& purchased) {
    for (size_t i = 0; i < purchased.size(); i++) {
        // An entry without a level takes its place in the list: the third one counts as level 2.
        int32_t levelIndex = purchased[i].Level.value_or(static_cast<int32_t>(i));
        int32_t itemIndex = purchased[i].Index == 0 ? 0 : 1;
        const BuildingUpgradeItemData* option = Option(levelIndex, itemIndex);
        if (!option) {
            LogError(*this, "{} has no upgrade {} at level {}", data->name, itemIndex, levelIndex);
        } else if (!option->IsPurchased()) {
            // Passing over what is already purchased keeps its effects from being added twice.
            ApplyUpgrade(levelIndex, itemIndex);
        }
    }
    UpdateUpgradeData();
}

void EntityWithUpgrades::ApplyUpgrade(int32_t levelIndex, int32_t itemIndex) {
    BuildingUpgradeItemData& option = *Option(levelIndex, itemIndex);
    // Marked first, so that effects and listeners below find the option purchased.
    option.SetPurchased(true);
    // Buying at index 0 makes the level 1. A later purchase on a lower level does not bring it
    // down.
    currentUpgradeLevel = std::max(currentUpgradeLevel, levelIndex + 1);
    AddEffects(option.effects, option);
    Signal<GameplayMobileEvent::OnBuildingUpdated>::Send(this);
    OnUpgradeApply(levelIndex, itemIndex);
    PlacementRefreshed();
    EnableWeaponsRangeDisplay(true, false);
}

// -- what can be bought ----------------------------------------------------------------

static bool IsShut(const BuildingUpgradeLevelData& level) {
    // A missing option counts as shut, but a purchased one does not: its state is Purchased, not
    // Disabled.
    return std::ranges::all_of(std::array{level.upgradeA.get(), level.upgradeB.get()},
                               [](auto* option) { return !option || option->IsDisabled(); });
}

// Where a level has nothing left to give, the next one is open.
void EntityWithUpgrades::UpdateUpgradeData() {
    isFullyUpgraded = isFullyUpgradedEventHappened;
    int32_t reached = currentUpgradeLevel;
    for (int32_t i = 0; i < static_cast<int32_t>(upgrades.size()); i++) {
        // With currentUpgradeLevel 1 and three levels, 0 and 1 are open and 2 is locked. If level
        // 1 turns out shut, reached becomes 2 and the last one opens too. The order matters:
        // UpdateLevel reads isLocked, and IsShut reads the states that UpdateLevel has just set.
        upgrades[i].isLocked = reached < i;
        UpdateLevel(i);
        if (reached == i && IsShut(upgrades[i])) reached++;
    }
    // The event flag is not cleared here, so the full upgrade is told once.
    if (!isFullyUpgraded || std::exchange(isFullyUpgradedEventHappened, true)) return;
    MessageRelay::Dispatch(GameplayEvent::OnBuildingFullyUpgraded);
    OnFullyUpgradedEvent();
}

// What is broken learns nothing until it stands again.
void EntityWithUpgrades::UpdateLevel(int32_t levelIndex) {
    using enum UpgradeItemState;
    BuildingUpgradeLevelData& level = upgrades[levelIndex];
    bool isOpen = !level.isLocked && (levelIndex == 0 || RunningGame::Get().hasAdvancedUpgrades(data->name));
    bool isChosen = level.pathType == UpgradePathType::OR && level.IsUpgradePurchased();
    for (auto* option : {level.upgradeA.get(), level.upgradeB.get()}) {
        if (!option) continue;
        // The first condition that holds decides. On an open level a purchased option stays
        // Purchased while the building is dead, and one whose effects are in vain is Disabled even
        // when money is short.
        option->upgradeState = !areUpgradesInteractable                       ? Disabled
                               : !isOpen                                      ? Locked
                               : option->IsPurchased()                        ? Purchased
                               : isChosen || AreInVain(option->effects, this) ? Disabled
                               : IsDead                                       ? Locked
                               : !option->IsEnoughCurrency()                  ? NotEnoughCurrency
                                                                              : Unlocked;
    }
    // Where one of two may be bought, a purchase answers whether this was the last level. A later
    // level overrules an earlier one: with three, level 0 gives false and level 2 true.
    if (areUpgradesInteractable && isOpen && isChosen)
        isFullyUpgraded = levelIndex + 1 == static_cast<int32_t>(upgrades.size());
}

static bool IsUnlocked(const BuildingUpgradeItemData* option) {
    return option && option->upgradeState == UpgradeItemState::Unlocked;
}

void EntityWithUpgrades::CheckUpgradeState() {
    UpdateUpgradeData();
    isUpgradableAndHasResources = std::ranges::any_of(upgrades, [](const BuildingUpgradeLevelData& level) {
        return IsUnlocked(level.upgradeA.get()) || IsUnlocked(level.upgradeB.get());
    });
    isFullyUpgradable = isUpgradableAndHasResources && AreAllUpgradesPayable();
}

// The cheaper of two prices in one currency, or each.
static std::vector<CurrencyData> PricesOf(const BuildingUpgradeLevelData& level) {
    std::vector<CurrencyData> prices;
    for (auto* option : {level.upgradeA.get(), level.upgradeB.get()}) {
        if (!option) continue;
        CurrencyData price{option->costCurrencyType, option->Cost()};
        // With 30 and 50 in one currency the list holds 30; in different currencies it holds both.
        // There are two options at most, so looking at the first entry is enough.
        if (!prices.empty() && prices[0].type == price.type) {
            prices[0].quantity = std::min(prices[0].quantity, price.quantity);
        } else {
            prices.push_back(price);
        }
    }
    return prices;
}

// Something must be left of each currency.
bool EntityWithUpgrades::AreAllUpgradesPayable() const {
    std::map<CurrencyType, float> totals;
    for (auto& level : upgrades) {
        if (level.IsUpgradePurchased()) continue;
        for (const CurrencyData& price : PricesOf(level)) totals[price.type] += price.quantity;
    }
    // Strictly more is asked: needing 100 and holding 100 fails. A currency that no open purchase
    // asks for counts as 0, and the player must still hold some of it.
    return std::ranges::all_of(
        std::array{CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech},
        [&](CurrencyType type) { return RunningGame::Get().currency(type) > totals[type]; });
}

// -- its price -------------------------------------------------------------------------

void EntityWithUpgrades::SetSellPrice(const GameEffectValue& value, CurrencyType currency) {
    sellPrice = value;
    sellCurrencyType = currency;
    if (BuildingSavedData* record = Record()) {
        record->SellPrice = SellPrice();
        record->SellCurrencyType = currency;
    }
}

float EntityWithUpgrades::GetSellPrice() const {
    const GeneralSettingsData& settings = GlobalSettingsData::Instance().generalSettings;
    // A price of 100 with 50 spent on upgrades makes 150; at a sellPricePct of 70 the player gets
    // 105. Upgrade costs are first turned into the sell currency.
    float spent = static_cast<float>(SellPrice());
    for (auto& level : upgrades) {
        for (auto* option : {level.upgradeA.get(), level.upgradeB.get()}) {
            if (option && option->IsPurchased())
                spent +=
                    settings.GetConvertedCurrency(option->costCurrencyType, sellCurrencyType, option->Cost());
        }
    }
    return std::round(spent * settings.sellPricePct / 100);  // as the player reads it
}

void EntityWithUpgrades::Sell() {
    Pay(sellCurrencyType, GetSellPrice());
    PlaySound("UI_Sell");
    RemoveAndDestroyEntityNow();
}

void EntityWithUpgrades::Cancel() {
    // Cancelling gives back SellPrice whole, without the percentage and without the cost of
    // upgrades.
    Pay(sellCurrencyType, static_cast<float>(SellPrice()));
    PlaySound(AudioID::UI_BlueprintCancel);
    RemoveAndDestroyEntityNow();
    RunOrders::AddBlueprint(AssociatedBlueprintType);
    GameplayUnlockMessages::BuildingCancelled(buildingType);
}

void EntityWithUpgrades::CancelButtonClick() {
    if (IsCancellable()) Cancel();
    // Sent whether or not the building was cancelled.
    Signal<GameplayMobileEvent::OnZoneBlueprintShown>::Send(false);
}

void EntityWithUpgrades::RemoveAndDestroyEntityNow() {
    // The record goes while savedDataId still names it; a building's CleanUp sets the id to 0.
    ProgressSaveComponent::Run().Buildings.Remove(savedDataId);
    EntityManager::Instance()->RemoveEntity(*this);
    Destroy(&GetObject());
}

// -- game effects ------------------------------------------------------------------------

void EntityWithUpgrades::VisitEffectHandlers(bool onlyEnabled, const HandlerVisit& visit) {
    EntityWithWeaponSlots::VisitEffectHandlers(onlyEnabled, visit);
    // Prices are visited whatever onlyEnabled says.
    for (auto& price : prices) visit(price->handler);
}

// Without its own upgrades.
std::vector<const IGameEffectParent*> EntityWithUpgrades::GetCompleteListOfAppliedGameEffectSources() {
    auto sources = EntityWithWeaponSlots::GetCompleteListOfAppliedGameEffectSources();
    // Compared by address, and null sources are dropped too. The default upgrade is left out along
    // with the options of the levels.
    std::erase_if(sources, [this](const IGameEffectParent* source) {
        return !source || source == &data->defaultUpgrade ||
               std::ranges::any_of(upgrades, [source](auto& level) {
                   return source == level.upgradeA.get() || source == level.upgradeB.get();
               });
    });
    return sources;
}

}  // namespace keepfront
