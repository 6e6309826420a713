/*
 * Picks an id at random by weight. Add works out the weight from the tier, the round and the
 * player's bonus currency, and Draw walks the map until the running sum passes a random number.
 * Clear must come before a new set, or the old ids still take part.
 */
#include "game/rewards/RarityDraw.h"

#include "engine/core/Log.h"
#include "game/Services.h"
#include "game/data/effects/GameEffectValue.h"
#include "game/data/signals/RunningGame.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/RandomService.h"

namespace keepfront {

void RarityDraw::Add(const std::string& id, int32_t rarityIndex, float factor) {
    if (!settings.IsValidRarityIndex(rarityIndex - 1)) {
        const char* kind = bonusCurrency.starts_with("Doctrine") ? "doctrine" : "blueprint";
        return Log::Error("Invalid rarity index for this {} : {}", kind, id);
    }
    // The limits apply before the factor: a weight of 125 with a maximum of 100 and a factor of
    // 0.5 gives 50.
    auto weight = std::clamp<int64_t>(WeightOf(rarityIndex), 0, settings.maximumRarityWeight);
    weights[id] = static_cast<int32_t>(std::floor(factor * static_cast<float>(weight)));
}

int64_t RarityDraw::WeightOf(int32_t rarityIndex) const {
    const BlueprintRarityData& tier = settings.GetRarityData(rarityIndex - 1);
    int32_t bonus = 0;
    // Tiers count from 1 in currency names but from 0 in the settings. Without such a currency the
    // bonus is 0.
    if (auto currency = ValueOf<CurrencyType>(bonusCurrency + std::to_string(rarityIndex)))
        bonus = Truncate<int32_t>(Services::CurrenciesService().Get(CurrencySpace::Live, *currency));
    return int64_t(bonus) + tier.startingWeight +
           int64_t(tier.incrementPerWave) * (RunningGame::Get().roundIndex() - 1);
}

bool RarityDraw::CanFavour(int32_t rarityIndex) const {
    // A falling weight may be at the maximum now and below it in a later round.
    return settings.GetRarityData(rarityIndex - 1).incrementPerWave < 0 ||
           WeightOf(rarityIndex) < settings.maximumRarityWeight;
}

std::string RarityDraw::Draw() const {
    int32_t total = 0;
    for (auto& [id, weight] : weights) total += std::max(weight, 0);
    // With weights 2 and 3, the numbers 0 and 1 give the first id and 2 to 5 the second.
    int32_t drawn = RandomService::Range(RandomType::Bundle, 0, total), sum = 0;
    std::string chosen;
    for (auto& [id, weight] : weights) {
        if (sum > drawn) break;
        if (weight <= 0) continue;
        sum += weight;
        chosen = id;
    }
    return chosen;
}

}  // namespace keepfront
