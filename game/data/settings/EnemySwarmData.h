#pragma once

#include "framework/util/Ranges.h"
#include "game/data/ContentRef.h"
#include "game/data/effects/GameEffectData.h"

namespace keepfront {

class CharacterData;
class SkillData;

// A group of foes of one kind, bought for a wave with its invasion score.
struct EnemySwarmData {
    ContentRef<CharacterData> characterId;
    std::vector<std::string> supportedNestZoneType;  // where it may start besides the board's edge
    int32_t minimumRegularWaveCount = 0;             // it stays away from shorter runs
    int32_t population = 0;
    int32_t invasionCost = 0;
    bool isMandatory = false;  // comes in every run
    RangeFloat delay;          // seconds before the first foe
    RangeFloat spawnRate;      // seconds between two
    GameEffectList effectsWhenActivated;
    std::vector<ContentRef<SkillData>> becomeAvailableSkills;
    FIELDS(characterId, supportedNestZoneType, minimumRegularWaveCount, population, invasionCost, isMandatory,
           delay, spawnRate, effectsWhenActivated, becomeAvailableSkills)

    bool IsSupportedNestZoneType(std::string_view zoneType) const {
        return std::ranges::count(supportedNestZoneType, zoneType) > 0;
    }
};

struct ExtraEnemySwarmData : EnemySwarmData {
    float delayInSeconds = 0;
    FIELDS_OF(EnemySwarmData, delayInSeconds)
};

}  // namespace keepfront
