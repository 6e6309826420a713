#pragma once

#include "engine/core/Routine.h"

namespace keepfront {

// What a run begins with.
struct NewRun {
    static void InitializeCurrencies();
    // The headquarters with a zone at each of its gates, and the doctrines of hero and faction.
    static Routine Create();
    // What the player gets for his challenges. By now the battlefronts are known, which say how much it is.
    static void OfferHelp();
};

}  // namespace keepfront
