#pragma once

#include "engine/core/Routine.h"
#include "engine/render/Quality.h"

#include <functional>

namespace keepfront {

// On the first start the game finds out by itself how fine a picture the machine bears.
struct QualityChoice {
    // Draws the first picture, a lesson's or the title, at one level after the other, and keeps the finest
    // that will hold 30 frames a second in a full wave. The player's own choice comes before it.
    static Routine Measure();

    // Which of SettingsDataService::QualityIndexes that is.
    static int32_t Find(const std::function<float(QualityLevel)>& secondsForTitle);
};

}  // namespace keepfront
