/*
 * Pays a transaction when its event comes, and tells what it amounts to in a given run. The
 * payment uses Amount with an empty RunAhead, so payment and forecast share one calculation.
 */
#include "game/rules/RecurringTransaction.h"

#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/RunningGame.h"
#include "game/rules/CurrenciesService.h"

namespace keepfront {

float RecurringTransaction::Amount(const RunAhead& run) const {
    float amount = quantity.Value();
    if (!transactionData.affectedByDistinctPath) return amount;
    return GlobalSettingsData::Instance().generalSettings.GetProductionByDistincPath(
        transactionData.data.type, amount, run);
}

void RecurringTransaction::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    // Events that come while a game is loading pay nothing.
    if (message != transactionData.gameplayEvent || RunningGame::Get().isLoading()) return;
    constexpr float DisplaySeconds = 0.75f;
    CurrencyType type = transactionData.data.type;
    float amount = Amount({});
    CurrenciesService& currencies = Services::CurrenciesService();
    currencies.Add(CurrencySpace::Live, type, amount);
    // In the first round, index 0, the amount is paid and shown but not announced as income.
    if (RunningGame::Get().roundIndex() > 0) GameplayUnlockMessages::IncomePaid(type, amount);
    currencies.VisuallyAdd(type, amount, 0, DisplaySeconds);
}

}  // namespace keepfront
