#pragma once

#include "engine/core/Ordered.h"
#include "framework/save/BaseSaveData.h"
#include "game/board/NormalizedZonePos.h"
#include "game/data/CurrencyType.h"
#include "game/data/GameEffectValue.h"
#include "game/meta/BuildingSavedData.h"
#include "game/rules/RandomService.h"

#include <string>
#include <vector>

namespace keepfront {

struct ZoneSavedData {
    std::string ZoneId;  // empty: no zone
    float RotationAngle = 0;
    Vector2 NormalizedZonePos{0};  // its cell on the board
    keepfront::NormalizedZonePos Cell() const {
        return {static_cast<int32_t>(NormalizedZonePos.x), static_cast<int32_t>(NormalizedZonePos.y)};
    }
    FIELDS(ZoneId, RotationAngle, NormalizedZonePos)

    bool operator==(const ZoneSavedData&) const = default;
};

// The run in progress.
struct ProgressSaveData : BaseSaveData {
    bool IsRoundBeginSent = false;
    bool ZonePlaced = false;      // in this round
    int32_t DifficultyLevel = 1;  // of the run
    int32_t RoundIndex = 0;
    std::string HeroType;              // empty: there is no run to continue
    std::vector<ZoneSavedData> Zones;  // in the order of their placement; the headquarters' comes first
    ZoneSavedData
        ZoneToPlace;  // dealt, but not placed yet; without an id it tells where the last one was placed
    std::vector<std::string> NextNestZoneTypes;        // still to be placed
    OrderedMap<int64_t, BuildingSavedData> Buildings;  // by their saved ids
    float HqHp = 0;
    GameEffectValue HqMaxHpData;
    std::string EncodedSeed;
    std::vector<std::string> ExpiredGameEffects;  // by their unique ids: they don't come back in this run
    OrderedMap<CurrencyType, float> Currencies;
    OrderedMap<RandomType, int32_t> RandomSeeds;
    float CurrentNeutralOdds = 0;
    int32_t HqTension = 0;
    std::vector<std::string> ExpiredSkills;  // they don't come back in this run
    // In any run.
    std::vector<std::string> SeenFoes, SeenBuildings, SeenNeutralBuildings, SeenWeapons;
    FIELDS_OF(BaseSaveData, IsRoundBeginSent, ZonePlaced, DifficultyLevel, RoundIndex, HeroType, Zones,
              ZoneToPlace, NextNestZoneTypes, Buildings, HqHp, HqMaxHpData, EncodedSeed, ExpiredGameEffects,
              Currencies, RandomSeeds, CurrentNeutralOdds, HqTension, ExpiredSkills, SeenFoes, SeenBuildings,
              SeenNeutralBuildings, SeenWeapons)

    bool IsSaveAllowed = true;  // lives in memory only

    // Ends the run. What belongs to the player stays.
    void Clean();
};

}  // namespace keepfront
