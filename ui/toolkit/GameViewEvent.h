#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// What the screens tell each other.
ENUM(GameViewEvent, CancelTooltip, InteractedWithAnyButton, HideSpecialViews)

}  // namespace keepfront
