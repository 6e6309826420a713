#pragma once

#include "engine/core/Ordered.h"
#include "game/data/settings/BlueprintSettingsData.h"

#include <string>

namespace keepfront {

// How blueprints and doctrines are drawn: the tiers of rarity tell how much each weighs in this round.
class RarityDraw {
public:
    // `bonusCurrency` is the first part of the name of the currencies that favour a tier.
    RarityDraw(const RaritySettings& settings, std::string bonusCurrency)
        : settings(settings), bonusCurrency(std::move(bonusCurrency)) {}

    // Whether items of a tier could turn up more often, now or later.
    bool CanFavour(int32_t rarityIndex) const;

    void Clear() { weights.clear(); }
    // An item of an unknown tier is reported and stays out.
    void Add(const std::string& id, int32_t rarityIndex, float factor = 1);

    // An empty text when nothing has any weight. The last item has one chance more than its weight.
    std::string Draw() const;

private:
    const RaritySettings& settings;
    std::string bonusCurrency;
    OrderedMap<std::string, int32_t> weights;

    int64_t WeightOf(int32_t rarityIndex) const;  // without its limits
};

}  // namespace keepfront
