#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// From the finest picture to the cheapest.
ENUM(QualityLevel, Extreme, Ultra, VeryHigh, High, Medium, Low)

// How much the picture may cost.
struct Quality {
    int samples = 4;        // for soft edges; 1 for none
    int shadowSize = 2048;  // pixels across the sun's map
    int shadowTaps = 12;    // more for softer shadows
    int wholeTile = 30;     // pixels that a tile must cover before small details are drawn
    bool glow = true;
    float worldSize = 1;  // as a part of the window's; the interface is always sharp. Only with one sample

    static QualityLevel Level();
    static void SetLevel(QualityLevel level);
    static const Quality& Now();
};

}  // namespace keepfront
