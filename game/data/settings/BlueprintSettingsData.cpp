/*
 * Looks up tiers of rarity by an index from 0.
 */
#include "game/data/settings/BlueprintSettingsData.h"

#include "engine/core/Log.h"

namespace keepfront {

bool RaritySettings::IsValidRarityIndex(int32_t index) const {
    return index >= 0 && index < static_cast<int32_t>(rarities.size());
}

const BlueprintRarityData& RaritySettings::GetRarityData(int32_t index) const {
    if (!IsValidRarityIndex(index))
        Log::Error("Rarity index({}) out of bound.  Rarities count is {}", index, rarities.size());
    // After the log entry, at() raises std::out_of_range; a negative index becomes a huge size_t
    // and fails too.
    return rarities.at(static_cast<size_t>(index));
}

}  // namespace keepfront
