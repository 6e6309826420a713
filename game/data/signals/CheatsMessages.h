#pragma once

#include "engine/core/Enum.h"

#include <string>

namespace keepfront {

ENUM(CheatsEvent, EnableContext, DisplayPrecisionIndicatorsButtonStateChanged)

// What it carries.
struct CheatsMessage {
    struct EnableContext {
        std::string type;  // the class of a category of cheats
        bool enable;       // its cheats make sense now
    };
};

}  // namespace keepfront
