#pragma once

#include "engine/core/Routine.h"

namespace keepfront {

// A run that goes on where it was saved. First its board and what stands on it; when the ways of the foes are
// found, the figures that effects have shaped already.
struct RestoredRun {
    static Routine Load();
    static void RestoreFigures();
};

}  // namespace keepfront
