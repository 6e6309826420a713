/*
 * Computes a run's numbers from the settings: the size and length of a wave, the rounds that bring
 * land, incomes and exchange rates. A wave's score is a growth formula plus the extra threats of
 * that wave. Those come through GlobalSettingsData, so a run's own list can replace the general
 * one.
 */
#include "game/data/settings/GeneralSettingsData.h"

#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunningGame.h"

namespace keepfront {

// Wave 35 still follows the regular formula, and wave 36 starts the endless one with exponent 1.
// With base 10 and mod 1.1, wave 2 gives 20 + 12.1, floored to 32.
int32_t GeneralSettingsData::GetInvasionScore(int32_t wave) const {
    constexpr int32_t LastRegular = ThreatLevelData::ENDLESS_MODE_TRANSITION_BEGIN;
    float score = wave > LastRegular ? endlessInvasionBase * std::pow(endlessInvasionMod,
                                                                      static_cast<float>(wave - LastRegular))
                                     : invasionBase * static_cast<float>(wave) +
                                           invasionBase * std::pow(invasionMod, static_cast<float>(wave));
    // The floor comes before the extra score is added, and the result is at least 1 even where the
    // bases are 0.
    return std::max(ToInt(std::floor(score) + static_cast<double>(GetExtraInvasionScore(wave))), 1);
}

// Several threats on the same wave add up.
int32_t GeneralSettingsData::GetExtraInvasionScore(int32_t wave) const {
    int32_t score = 0;
    for (const ExtraThreatData& threat : GlobalSettingsData::Instance().ExtraThreats()) {
        if (threat.waveId == wave && threat.IsRelatedToTheCurrentGame()) score += threat.invasionScore;
    }
    return score;
}

// Grows evenly up to the maximum: with base 2 and maximum 30, wave 10 lasts 20 seconds and waves
// from 15 on last 30.
float GeneralSettingsData::GetSwarmsDuration(int32_t wave) const {
    return std::min(swarmsDurationBase * static_cast<float>(wave), swarmsMaxDuration);
}

// The first round of the tutorial has its zone already.
bool GeneralSettingsData::IsZonePlacementRound(int32_t roundIndex) const {
    // The tutorial counts one round ahead, so a zoneGain of 3 brings land in rounds 2 and 5
    // instead of 0, 3 and 6. Zero is handled apart because it cannot be a divisor; -1 divides
    // every round.
    int32_t round = roundIndex + (RunningGame::Get().isTutorial() ? 1 : 0);
    return zoneGain == 0 ? round == 0 : round % zoneGain == 0;
}

// Tiers index the list from 0 and must not be negative; those beyond its end are worth 1.
float GeneralSettingsData::GetValueForEnemyTier(int32_t tier) const {
    return tier < static_cast<int32_t>(valuesForEnemyTier.size()) ? valuesForEnemyTier[tier] : 1;
}

// Each income is whole, so that the player gets what he reads.
float GeneralSettingsData::GetProductionByDistincPath(CurrencyType type, float amount,
                                                      const RunAhead& run) const {
    // The bonus is added to the amount itself: 10 with a multiplier of 0.5 and 3 paths gives 25.
    auto more = [&](float multiplier) {
        return std::round(amount + multiplier * static_cast<float>(run.DistinctPaths()) * amount);
    };
    if (type == CurrencyType::Reconnaissance && isReconnaissanceProductionMultiplierByDistinctPath)
        return more(reconnaissanceProductionMultiplierByDistinctPath);
    if (type == CurrencyType::Supply && isSupplyProductionMultiplierByDistinctPath)
        return more(supplyProductionMultiplierByDistinctPath);
    // Without a multiplier the amount comes back as it was, unrounded.
    return amount;
}

// Everything but supply and reconnaissance counts as tech. A cheaper currency buys a dearer one at par.
float GeneralSettingsData::GetConvertedCurrency(CurrencyType origin, CurrencyType destination,
                                                float amount) const {
    auto isTech = [](CurrencyType type) {
        return type != CurrencyType::Supply && type != CurrencyType::Reconnaissance;
    };
    // The rate stays 1 unless one of the three pairs below fits, and no two of them can fit at
    // once. With supplyXTech at 250, 3 tech become 750 supply, but 3 supply become 3 tech.
    float rate = 1;
    if (destination == CurrencyType::Supply && origin == CurrencyType::Reconnaissance)
        rate = supplyXReconnaisance;
    if (destination == CurrencyType::Supply && isTech(origin)) rate = supplyXTech;
    if (destination == CurrencyType::Reconnaissance && isTech(origin)) rate = reconnaisanceXTech;
    return rate * amount;
}

}  // namespace keepfront
