/*
 * Checks, applies and announces changes to a saved wallet. Earning and spending share Change,
 * which runs the subclass hooks around the write to the save component.
 */
#include "dormant/services/CurrencyService.h"

#include "dormant/services/CoreMessages.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/save/SaveSystem.h"

namespace keepfront {

Routine CurrencyService::Initialize(const Dependencies&) {
    Routine initializing = OnInitialize();
    co_await initializing;
}

Routine CurrencyService::OnInitialize() {
    currencySaveComponent = SaveSystem::GetComponent<CurrencySaveComponent>();
    co_return;
}

bool CurrencyService::OnBeforeUpdateCurrency(const BaseCurrencyType& type, int32_t value, bool isEarning) {
    // Negative amounts are refused both ways. With 50 in the wallet, spending 50 passes and 51
    // fails; zero passes.
    return value >= 0 && (isEarning || Get(type) >= value);
}

void CurrencyService::EarnCurrency(const BaseCurrencyType& type, int32_t value, bool updateNow) {
    Change(type, value, true, updateNow);
}

bool CurrencyService::SpendCurrency(const BaseCurrencyType& type, int32_t value, bool updateNow) {
    return Change(type, value, false, updateNow);
}

bool CurrencyService::Change(const BaseCurrencyType& type, int32_t value, bool isEarning, bool updateNow) {
    if (!OnBeforeUpdateCurrency(type, value, isEarning)) return false;
    // Read before the write, since the signal needs the old amount.
    int32_t before = Get(type);
    currencySaveComponent->EarnCurrency(type, isEarning ? value : -value);
    OnAfterUpdateCurrency(type);
    // The new amount is read after the hook, so whatever the hook changed is included.
    Signal<CoreMessages::CurrencyChanged>::Send(type, before, Get(type), updateNow);
    return true;
}

}  // namespace keepfront
