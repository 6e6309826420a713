#pragma once

#include "game/data/settings/BlueprintRarityData.h"

#include <vector>

namespace keepfront {

// Tiers of rarity and how much they weigh. An item's `rarityIndex` counts from 1, these functions from 0.
struct RaritySettings {
    int32_t maximumRarityWeight = 0;  // however long a run lasts
    std::vector<BlueprintRarityData> rarities;

    bool IsValidRarityIndex(int32_t index) const;

    // Logs and raises an error when there is no such tier.
    const BlueprintRarityData& GetRarityData(int32_t index) const;
};

struct BlueprintSettingsData : RaritySettings {
    std::string cardTemplate;  // of a card in the hand
    FIELDS(cardTemplate, maximumRarityWeight, rarities)
};

}  // namespace keepfront
