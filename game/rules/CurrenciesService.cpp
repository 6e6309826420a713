/*
 * Keeps the amount of each currency in two separate spaces and books every change as earned or
 * spent. All changes of an amount go through Currency::Set, which works out the difference itself
 * and then raises OnUpdate. Add also reports progress, while setting an amount outright doesn't.
 */
#include "game/rules/CurrenciesService.h"

#include "game/data/effects/GameEffectValue.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/RunningGame.h"

namespace keepfront {

void Currency::Set(CurrencySpace space, float value) {
    value = Settled(value);
    CurrencyValues& values = spaces[static_cast<size_t>(space)];
    // The difference is taken before the old value is overwritten. Going from 10 to 7 gives -3,
    // and subtracting that raises both spent sums by 3.
    values.lastIncrement = value - values.currentValue;
    values.currentValue = value;
    if (values.lastIncrement < 0) {
        values.spentOnWave -= values.lastIncrement;
        values.spentTotal -= values.lastIncrement;
    } else {
        values.earnedOnWave += values.lastIncrement;
        values.earnedTotal += values.lastIncrement;
    }
    OnUpdate(space);
}

void Currency::SetMax(CurrencySpace space, float maximum) {
    spaces[static_cast<size_t>(space)].maximumValue = maximum;
    OnUpdate(space);
}

// Only the sums restart; amounts and maximums stay as they are.
void Currency::StartNewGame() {
    for (CurrencyValues& values : spaces) values.spentTotal = values.earnedTotal = 0;
    StartNewWave();
}

void Currency::StartNewWave() {
    for (CurrencyValues& values : spaces) values.spentOnWave = values.earnedOnWave = 0;
}

Routine CurrenciesService::Initialize(const Dependencies&) {
    RunningGame::Get().currency = [this](CurrencyType type) { return Get(CurrencySpace::Live, type); };
    co_await NextFrame();
}

void CurrenciesService::Set(CurrencyType type, float value) {
    for (auto& space : EnumItems<CurrencySpace>()) GetCurrency(type).Set(space.value, value);
}

void CurrenciesService::Add(CurrencySpace space, CurrencyType type, float value, bool isRevertGameEffect) {
    GetCurrency(type).Set(space, Get(space, type) + value);
    // An amount taken back is still booked in the sums above; only the progress message is left
    // out.
    if (isRevertGameEffect || value == 0) return;
    GameplayUnlockMessages::CurrencyChanged(type, value);
}

void CurrenciesService::VisuallyAdd(CurrencyType type, float value, float maximum, float seconds) {
    if (value != 0 || maximum != 0) OnVisuallyAdd(type, value, maximum, seconds);
}

void CurrenciesService::StartNewGame() {
    for (Currency& currency : currencies) currency.StartNewGame();
}

void CurrenciesService::StartNewWave() {
    for (Currency& currency : currencies) currency.StartNewWave();
}

}  // namespace keepfront
