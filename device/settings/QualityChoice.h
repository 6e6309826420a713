#pragma once

#include "engine/core/Routine.h"
#include "engine/render/Quality.h"

#include <functional>

namespace keepfront {

// The game finds out by itself how fine a picture the machine bears, and anew when its window has another
// size.
struct QualityChoice {
    // In a window of clearly another size than last time, draws what a loading screen uncovers, at one level
    // after the other, and keeps the finest that will hold 30 frames a second in a full wave. The player's
    // own choice comes before it.
    static Routine Measure();

    // Which of SettingsDataService::QualityIndexes that is.
    static int32_t Find(const std::function<float(QualityLevel)>& secondsForTitle);
};

}  // namespace keepfront
