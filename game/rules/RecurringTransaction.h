/*
 * Ties the data of a transaction to a listener for gameplay events, which pays between
 * RegisterMessage and UnregisterMessage. The quantity starts from the data and may change later,
 * while the data itself stays constant.
 */
#pragma once

#include "framework/messaging/MessageRelay.h"
#include "game/data/effects/GameEffectValue.h"
#include "game/data/player/CurrencyData.h"

namespace keepfront {

struct RunAhead;

// An income, or a running cost, paid on each event of its kind while it is registered.
class RecurringTransaction final : public IMessageObserver {
public:
    explicit RecurringTransaction(const RecurringTransactionData& data)
        : transactionData(data), quantity(data.data.quantity) {}

    const RecurringTransactionData transactionData;
    GameEffectValue quantity;
    float Amount(const RunAhead& run) const;
    // Gives 0 for another event or currency, so a caller can add up the results of many
    // transactions without sorting them first.
    float AmountOn(GameplayEvent event, CurrencyType type, const RunAhead& run) const {
        return transactionData.gameplayEvent == event && transactionData.data.type == type ? Amount(run) : 0;
    }

    void RegisterMessage() { MessageRelay::Register<GameplayEvent>(this); }
    void UnregisterMessage() { MessageRelay::Unregister<GameplayEvent>(this); }
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;
};

}  // namespace keepfront
