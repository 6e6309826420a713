#pragma once

#include "engine/core/Texts.h"
#include "game/data/player/CurrencyData.h"
#include "game/data/settings/ThreatLevelData.h"

namespace keepfront {

struct RunAhead;

// The rules of a run in numbers, and the formulas over them.
struct GeneralSettingsData {
    int32_t endlessWaveLimit = 0;  // 0: none
    std::vector<float> speedMultipliers;
    int32_t tensionMinimum = 0, tensionMaximum = 10;
    float tensionMultiplier = 2;  // percent of health that each foe gains for each point of tension
    float calmingLoss = 1;        // of the headquarters, in percent: a wave that costs it less adds one
    ContentRef<SkillData> helpSkillData;  // what a hard run gets in return
    std::string seedOverride;             // a GAME ID for every run
    int32_t nbOfWaveToSkip = 0;           // these waves end at once

    int32_t nbOfWaveWarningBeforeNewThreatArrive = 2;
    int32_t nbOfWaveToGetBoostedBeforeWarning = 2;
    int32_t nbOfWaveToCheckUnlocks = 5;
    bool allowWaveEndSummaryOnFTUE = false;

    // The land.
    CurrencyData zoneRerollCost;
    int32_t zoneGain = 0;  // a zone in each so-manieth round; 0: only in the first, -1: always
    float neutralStartingOdds = 15, neutralIncrementOdds = 5;
    float neutralResetOddsPct = 50, neutralResetOddsTestPurpose = 0;
    std::vector<std::string> neutralTypesDebug;  // what the n-th zone holds, if the odds let it hold anything

    // By how many percent less its armour lets through, while the headquarters' health is in this range of
    // percents.
    RangeFloat hqArmorBoostRange{0, 20};
    float hqArmorBoostValue = 15;

    // Income.
    bool isSupplyProductionMultiplierByDistinctPath = false;
    float supplyProductionMultiplierByDistinctPath = 0.5f;
    bool isReconnaissanceProductionMultiplierByDistinctPath = false;
    float reconnaissanceProductionMultiplierByDistinctPath = 0.5f;
    float supplyXTech = 250, supplyXReconnaisance = 2,
          reconnaisanceXTech = 2;  // what one is worth in the other
    float sellPricePct = 80;       // of all that a building has cost

    // The swarm.
    float invasionBase = 0, invasionMod = 0;
    float endlessInvasionBase = 0, endlessInvasionMod = 0;
    float swarmsDurationBase = 0, swarmsMaxDuration = 0;  // seconds
    int32_t endlessGoalDistributionWaveCount = 0;
    std::vector<ThreatLevelData> threatLevels;
    std::vector<ExtraThreatData> extraThreats;

    // The score.
    std::vector<float> valuesForEnemyTier;
    float damageDoneValue = 0, damageDoneToHQValue = 0;
    float waveStartvalue = 1, waveMultiplierValue = 0.5f;

    std::string SaveFileToForce;  // a saved game to start with
    bool discordActive = false, xActive = true, blueskyActive = true, redditActive = true;

    FIELDS(endlessWaveLimit, speedMultipliers, tensionMinimum, tensionMaximum, tensionMultiplier, calmingLoss,
           helpSkillData, seedOverride, nbOfWaveToSkip, nbOfWaveWarningBeforeNewThreatArrive,
           nbOfWaveToGetBoostedBeforeWarning, nbOfWaveToCheckUnlocks, allowWaveEndSummaryOnFTUE,
           zoneRerollCost, zoneGain, neutralStartingOdds, neutralIncrementOdds, neutralResetOddsPct,
           neutralResetOddsTestPurpose, neutralTypesDebug, hqArmorBoostRange, hqArmorBoostValue,
           isSupplyProductionMultiplierByDistinctPath, supplyProductionMultiplierByDistinctPath,
           isReconnaissanceProductionMultiplierByDistinctPath,
           reconnaissanceProductionMultiplierByDistinctPath, supplyXTech, supplyXReconnaisance,
           reconnaisanceXTech, sellPricePct, invasionBase, invasionMod, endlessInvasionBase,
           endlessInvasionMod, swarmsDurationBase, swarmsMaxDuration, endlessGoalDistributionWaveCount,
           threatLevels, extraThreats, valuesForEnemyTier, damageDoneValue, damageDoneToHQValue,
           waveStartvalue, waveMultiplierValue, SaveFileToForce, discordActive, xActive, blueskyActive,
           redditActive)

    // Waves count from 1, rounds from 0.
    int32_t GetInvasionScore(int32_t wave) const;
    int32_t GetExtraInvasionScore(int32_t wave) const;
    float GetSwarmsDuration(int32_t wave) const;
    bool IsZonePlacementRound(int32_t roundIndex) const;

    float GetValueForEnemyTier(int32_t tier) const;
    float GetProductionByDistincPath(CurrencyType type, float amount, const RunAhead& run) const;
    float GetConvertedCurrency(CurrencyType origin, CurrencyType destination, float amount) const;
};

}  // namespace keepfront
