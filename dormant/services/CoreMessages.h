#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// CurrencyChanged comes from the framework's own currencies, with what has changed.
ENUM(CoreMessages, CurrencyChanged, CloseGame)

}  // namespace keepfront
