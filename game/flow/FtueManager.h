#pragma once

#include "engine/core/Routine.h"
#include "framework/messaging/Message.h"
#include "game/data/GameplayMessages.h"

namespace keepfront {

// The lessons of a new player's first run. None are written yet: so none ever runs, and nobody hears the
// events.
class FtueManager {
public:
    static bool IsActive() { return false; }

    static void DispatchFtueEvent(FtueEvent, const std::vector<Boxed>& = {}) {}
    // The lesson may keep the sender waiting.
    static Routine DispatchFtueEventTask(FtueEvent, const std::vector<Boxed>& = {}) { return {}; }
};

}  // namespace keepfront
