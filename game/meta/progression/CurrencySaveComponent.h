#pragma once

// The game has no money beyond its runs, so this save stays empty. A run's is kept by CurrenciesService.

#include "engine/core/Ordered.h"
#include "framework/save/SaveComponentTemplate.h"

namespace keepfront {

// The name of a currency.
struct BaseCurrencyType {
    std::string internalConstant;

    BaseCurrencyType(std::string name) : internalConstant(std::move(name)) {}
    BaseCurrencyType(const char* name) : internalConstant(name) {}
    operator const std::string&() const { return internalConstant; }
    bool operator==(const BaseCurrencyType&) const = default;
};

struct CurrencySaveData : BaseSaveData {
    OrderedMap<std::string, int32_t> currencies;
    FIELDS_OF(BaseSaveData, currencies)
};

// What the player owns beyond his runs. Nobody here asks whether he can pay.
class CurrencySaveComponent : public SaveComponentTemplate<CurrencySaveData> {
public:
    std::string SaveFileName() const override { return "Currency.gd"; }
    uint32_t TargetVersion() const override { return 1; }

    int32_t GetCurrency(const BaseCurrencyType& type) {
        const int32_t* amount = SaveData().currencies.Find(type);
        return amount ? *amount : 0;
    }
    void EarnCurrency(const BaseCurrencyType& type, int32_t value) {
        SaveData().currencies[type] += value;
        SetDirty();
    }
    void SpendCurrency(const BaseCurrencyType& type, int32_t value) { EarnCurrency(type, -value); }
};

}  // namespace keepfront
