#pragma once

#include "engine/core/Routine.h"

namespace keepfront {

// Puts the buildings of a saved run back onto its zones.
struct SavedBuildings {
    static Routine Load();
    // When everything that changes them is in force again: health and weapons are as they were.
    static void RestoreFigures();
};

}  // namespace keepfront
