#pragma once

#include "engine/core/Enum.h"
#include "framework/messaging/Signal.h"

#include <string>

namespace keepfront {

struct CheatsMessage {
    struct EnableContext {
        std::string type;     // the class of a category of cheats
        bool enable = false;  // its cheats make sense now
    };
};

ENUM(CheatsEvent, EnableContext, DisplayPrecisionIndicatorsButtonStateChanged)
SIGNAL(CheatsEvent::EnableContext, CheatsMessage::EnableContext context)

}  // namespace keepfront
