#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

ENUM(ApplicationStateEvent, ApplicationPaused = 0, ApplicationResumed = 1, ApplicationQuit = 2,
     ApplicationFocusGained = 3, ApplicationFocusLost = 4)

// Passes the application's notices on to the message relay.
class ApplicationStateMonitor {
public:
    static void Initialize();
};

}  // namespace keepfront
