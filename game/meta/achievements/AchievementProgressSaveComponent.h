#pragma once

#include "engine/core/Ordered.h"
#include "framework/save/SaveComponentTemplate.h"

namespace keepfront {

// What achievements have counted in the current run, so that it goes on when the run does. It is saved with
// the run.
struct AchievementProgressSaveData : BaseSaveData {
    OrderedMap<std::string, int32_t> deadUnits;        // by character
    OrderedMap<std::string, int32_t> currenciesSpent;  // by the currency's name
    bool hasHQBeenRepaired = false;
    int32_t rerollCount = 0;
    FIELDS_OF(BaseSaveData, deadUnits, currenciesSpent, hasHQBeenRepaired, rerollCount)
};

class AchievementProgressSaveComponent : public SaveComponentTemplate<AchievementProgressSaveData> {
public:
    std::string SaveFileName() const override { return "AchievementsProgress.gd"; }
    uint32_t TargetVersion() const override { return 1; }

    int32_t GetDeadUnitCount(const std::string& characterType) { return SaveData().deadUnits[characterType]; }
    void SetDeadUnitCount(const std::string& characterType, int32_t amount) {
        SaveData().deadUnits[characterType] = amount;
    }
    int32_t GetCurrencySpent(const std::string& currency) { return SaveData().currenciesSpent[currency]; }
    void SetCurrencySpent(const std::string& currency, int32_t amount) {
        SaveData().currenciesSpent[currency] = amount;
    }
    bool GetHasHQBeenRepaired() { return SaveData().hasHQBeenRepaired; }
    void SetHasHQBeenRepaired(bool value) { SaveData().hasHQBeenRepaired = value; }
    int32_t GetRerollCount() { return SaveData().rerollCount; }
    void SetRerollCount(int32_t value) { SaveData().rerollCount = value; }
};

}  // namespace keepfront
