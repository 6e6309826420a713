#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// Whether progress is kept for good, or begins anew with each expedition.
ENUM(UnlockableCheckCycle, LifeTime, Expedition)

}  // namespace keepfront
