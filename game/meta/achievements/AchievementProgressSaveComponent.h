#pragma once

#include "engine/core/Ordered.h"
#include "game/saved/ProgressSaveComponent.h"

namespace keepfront {

// What achievements have counted in the current run, so that it goes on when the run does.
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
        Store(SaveData().deadUnits[characterType], amount);
    }
    int32_t GetCurrencySpent(const std::string& currency) { return SaveData().currenciesSpent[currency]; }
    void SetCurrencySpent(const std::string& currency, int32_t amount) {
        Store(SaveData().currenciesSpent[currency], amount);
    }
    bool GetHasHQBeenRepaired() { return SaveData().hasHQBeenRepaired; }
    void SetHasHQBeenRepaired(bool value) { Store(SaveData().hasHQBeenRepaired, value); }
    int32_t GetRerollCount() { return SaveData().rerollCount; }
    void SetRerollCount(int32_t value) { Store(SaveData().rerollCount, value); }

private:
    // Whoever repeats the lessons finds his own run as he left it.
    template <class T>
    void Store(T& place, T value) {
        if (!ProgressSaveComponent::Run().IsSaveAllowed) return;
        place = value;
        SetDirty();
    }
};

}  // namespace keepfront
