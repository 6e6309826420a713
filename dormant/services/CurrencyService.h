#pragma once

#include "framework/services/IService.h"
#include "game/meta/progression/CurrencySaveComponent.h"

namespace keepfront {

// A wallet that outlives the runs. The money of a run is CurrenciesService's.
class CurrencyService : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override {}

    int32_t Get(const BaseCurrencyType& type) const { return currencySaveComponent->GetCurrency(type); }
    // Earning and spending tell everybody; `updateNow` is for those who show the change.
    void EarnCurrency(const BaseCurrencyType& type, int32_t value, bool updateNow);
    bool SpendCurrency(const BaseCurrencyType& type, int32_t value, bool updateNow);  // false: he can't

protected:
    virtual Routine OnInitialize();
    virtual bool OnBeforeUpdateCurrency(const BaseCurrencyType& type, int32_t value, bool isEarning);
    virtual void OnAfterUpdateCurrency(const BaseCurrencyType&) {}

private:
    CurrencySaveComponent* currencySaveComponent = nullptr;

    bool Change(const BaseCurrencyType& type, int32_t value, bool isEarning, bool updateNow);
};

}  // namespace keepfront
