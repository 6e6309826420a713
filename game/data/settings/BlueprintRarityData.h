#pragma once

#include "engine/core/Fields.h"
#include "engine/core/Math.h"

#include <string>

namespace keepfront {

// One tier of rarity, of blueprints or of doctrines: how often it is drawn, and how its cards look.
struct BlueprintRarityData {
    int32_t startingWeight = 0;
    int32_t incrementPerWave = 0;
    std::string raritySprite;
    Color iconColor, textColor;
    std::string backgroundSprite;
    FIELDS(startingWeight, incrementPerWave, raritySprite, iconColor, textColor, backgroundSprite)
};

}  // namespace keepfront
