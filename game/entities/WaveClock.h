#pragma once

#include "engine/core/Routine.h"

namespace keepfront {

// By the time in which entities move. Whoever waits again and again says until when: then no wait begins late
// because the last one ended in the middle of a frame, and a wave takes as long at any speed.
Routine WaitUntil(double gameTime);

}  // namespace keepfront
