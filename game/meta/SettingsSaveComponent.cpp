/*
 * Copies what heroes have reached into the preferences, under three keys for each hero, and merges
 * it back into the save data. The merge only ever raises a level or score, so an old copy can't
 * undo newer progress. Upgrade converts the levels of version 1 saves.
 */
#include "game/meta/SettingsSaveComponent.h"

#include "engine/core/Preferences.h"
#include "game/data/player/HeroData.h"
#include "game/data/settings/GlobalSettingsData.h"

namespace keepfront {

// The hero's id is appended to each. With another prefix, values already stored would no longer be
// found.
static const std::string IsNewKey = "HeroDataIsNew_", LevelKey = "HeroDataMaxLevelAchieved_",
                         ScoreKey = "HeroDataMaxExpertScore_";

// The levels of difficulty were once numbered from 0.
void SettingsSaveComponent::Upgrade(uint32_t savedVersion, uint32_t currentVersion) {
    if (savedVersion != 1 || currentVersion != 2) return;
    for (auto& [hero, record] : SaveData().HeroSavedDataList) {
        // 0 stays, as it means no win yet: 0 remains 0, while 3 becomes 4.
        if (record.MaxLevelAchieved > 0) record.MaxLevelAchieved++;
    }
}

void SettingsSaveComponent::ReconcileWithStoredPreferences() {
    auto raise = [this](int32_t& value, const std::string& key) {
        int32_t kept = Preferences::GetInt(key);
        if (kept <= value) return;
        value = kept;
        SetDirty();
    };
    // Walks the configured heroes, not the saved ones, because a lost file has no records to walk.
    for (const auto& hero : GlobalSettingsData::Instance().heroesSettings.heroesOrder) {
        // The file knows better whether somebody has looked at him since.
        const bool isLost = !SaveData().HeroSavedDataList.Contains(hero);
        // Adds the record if it is missing, so isLost has to be determined before.
        HeroSavedData& record = SaveData().HeroSavedDataList[hero];
        if (isLost && Preferences::GetInt(IsNewKey + hero) == 1) {
            record.IsNew = true;
            SetDirty();
        }
        raise(record.MaxLevelAchieved, LevelKey + hero);
        raise(record.MaxExpertScore, ScoreKey + hero);
    }
}

void SettingsSaveComponent::SaveToStoredPreferences() {
    for (auto& [hero, record] : SaveData().HeroSavedDataList) {
        Preferences::SetInt(IsNewKey + hero, record.IsNew);
        Preferences::SetInt(LevelKey + hero, record.MaxLevelAchieved);
        Preferences::SetInt(ScoreKey + hero, record.MaxExpertScore);
    }
    Preferences::Save();
}

void SettingsSaveComponent::DeleteSpecificPrefs() {
    for (auto& [hero, record] : SaveData().HeroSavedDataList) {
        for (const std::string& key : {IsNewKey, LevelKey, ScoreKey}) Preferences::Delete(key + hero);
    }
    Preferences::Save();
}

}  // namespace keepfront
