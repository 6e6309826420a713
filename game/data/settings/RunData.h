#pragma once

#include "framework/data/ManagedSubData.h"
#include "game/data/player/CurrencyData.h"
#include "game/data/settings/EntitiesSettingsData.h"
#include "game/data/settings/ThreatLevelData.h"
#include "game/data/zones/ZonePathType.h"

namespace keepfront {

// An expedition of one difficulty.
class RunData : public ManagedSubData {
public:
    LocalizedString titleLocString;
    std::string sprite;
    bool isAvailable = true;
    LocalizedString unlockConditionLocString;
    int32_t difficultyValue = 0;  // -1 is the tutorial
    int32_t regularWaveCount = 0;
    ZonePathType zonePathType = ZonePathType::Random;
    // The first three are the supply, reconnaissance and tech with which it starts.
    std::vector<RecurringTransactionData> recurringTransactions;
    std::vector<ContentRef<SkillData>> regularModeSkills, endlessModeSkills;

    // In place of those of the global settings, when there are any.
    std::vector<ThreatLevelData> threatLevels;
    std::vector<ExtraThreatData> extraThreats;
    std::vector<SupplyPerHpKillData> globalSupplyPerHPKill;

    FIELDS(titleLocString, sprite, isAvailable, unlockConditionLocString, difficultyValue, regularWaveCount,
           zonePathType, recurringTransactions, regularModeSkills, endlessModeSkills, threatLevels,
           extraThreats, globalSupplyPerHPKill)

    // The round that follows the last regular wave.
    bool IsLastRegularWave(int32_t roundIndex) const { return roundIndex == regularWaveCount; }

    // In order. What nobody has defined is logged and left out.
    void ApplyRegularModeSkills() const { ApplySkills(regularModeSkills); }
    void ApplyEndlessModeSkills() const { ApplySkills(endlessModeSkills); }

    void Complete(const JsonReader& entry);

private:
    void ApplySkills(const std::vector<ContentRef<SkillData>>& skills) const;
};

}  // namespace keepfront
