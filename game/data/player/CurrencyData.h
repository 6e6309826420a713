#pragma once

#include "engine/core/Fields.h"
#include "game/data/ids/CurrencyType.h"
#include "game/data/signals/GameplayMessages.h"

namespace keepfront {

// An amount of one currency.
struct CurrencyData {
    CurrencyType type = CurrencyType::Reconnaissance;
    float quantity = 0;
    FIELDS(type, quantity)
};

// What is paid or produced whenever something happens. A negative quantity is a running cost.
struct RecurringTransactionData {
    GameplayEvent gameplayEvent = GameplayEvent::OnDemand;
    CurrencyData data;
    bool affectedByDistinctPath = true;  // more battlefronts, more income
    FIELDS(gameplayEvent, data, affectedByDistinctPath)
};

}  // namespace keepfront
