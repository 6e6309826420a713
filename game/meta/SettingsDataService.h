#pragma once

#include "engine/render/Quality.h"
#include "framework/services/IService.h"
#include "game/meta/SettingsSaveComponent.h"

#include <array>

namespace keepfront {

// The player's settings, and what he has reached with each hero. Whoever changes the data calls Save.
class SettingsDataService final : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override {}

    keepfront::SettingsSaveData& SettingsSaveData() const { return settings->SaveData(); }
    void Save() { settings->SetDirty(); }

    int32_t CompletedGameCount() const { return SettingsSaveData().completedGameCount; }
    void GameComplete();

    void AddUnlockedHero(const std::string& heroId);
    // After a won run. The challenges of the run count, too.
    void UpdateHeroMaxLevelAchieved(const std::string& heroId, int32_t level);
    int32_t GetHighestExpertScore() const;
    // Heroes who have won at this difficulty or above. An empty faction means all.
    int32_t GetCountDifficultyCompletedForFaction(const std::string& factionType, int32_t difficulty) const;
    // Only who has won the hardest run has a score in it.
    void CrossValidateBadges();

    // The levels behind the player's choices.
    static constexpr std::array QualityIndexes{QualityLevel::High, QualityLevel::Medium, QualityLevel::Low};
    void ChangeQuality(int32_t index);
    void ChangeVFXQuality(int32_t index);  // 0: effects with all their pieces

    void WritePlayerPrefsBackup() { settings->SaveToStoredPreferences(); }
    void DeletePlayerPrefsBackup() { settings->DeleteSpecificPrefs(); }

private:
    SettingsSaveComponent* settings = nullptr;
};

}  // namespace keepfront
