#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// How a hit looks.
ENUM(AreaOfEffectPoolDataId, SimpleAoE, C2MineAoE, SlovekBombAoE)

}  // namespace keepfront
