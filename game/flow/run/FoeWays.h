#pragma once

#include "engine/core/Routine.h"

namespace keepfront {

// After the board has changed, the ways of the foes are found anew. When what earlier rounds have removed
// leaves a gate without any, nothing counts as removed.
struct FoeWays {
    static Routine Find();
};

}  // namespace keepfront
