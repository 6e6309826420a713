/*
 * Names two core messages and gives the currency change its type and amounts.
 */
#pragma once

#include "engine/core/Enum.h"
#include "framework/messaging/Signal.h"

namespace keepfront {

ENUM(CoreMessages, CurrencyChanged, CloseGame)
SIGNAL(CoreMessages::CurrencyChanged, std::string type, int32_t before, int32_t now, bool isShownAtOnce)

}  // namespace keepfront
