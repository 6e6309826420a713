#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// What a draw is for. Each purpose has a stream of its own, so that one more shot doesn't change the next
// cards.
ENUM(RandomType,
     Generic,  // combat, and details of the board
     Zone, Bundle, Swarm, Threats, None = 6)

}  // namespace keepfront
