/*
 * Changes the player's settings and hero records, which live in one save component. Initialize
 * fetches that component and has to run before the rest, as the pointer to it is null until then.
 * The methods that change something write straight into the save data and then call Save, which
 * only marks the component as dirty. The queries read the same data, so they see a change at once.
 */
#include "game/meta/SettingsDataService.h"

#include "framework/save/SaveSystem.h"
#include "game/Services.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/HeroData.h"
#include "game/data/signals/RunningGame.h"
#include "game/rewards/SkillService.h"

namespace keepfront {

Routine SettingsDataService::Initialize(const Dependencies&) {
    settings = SaveSystem::GetComponent<SettingsSaveComponent>();
    // The callback keeps a bare this and reads the count afresh at each call, so it mustn't be
    // called once the service is gone.
    RunningGame::Get().completedGames = [this] { return CompletedGameCount(); };
    co_await NextFrame{};
}

void SettingsDataService::GameComplete() {
    SettingsSaveData().completedGameCount++;
    Save();
}

// -- heroes ------------------------------------------------------------------------------------------

void SettingsDataService::AddUnlockedHero(const std::string& heroId) {
    SettingsSaveData().HeroSavedDataList[heroId].IsNew = true;
    Save();
}

void SettingsDataService::UpdateHeroMaxLevelAchieved(const std::string& heroId, int32_t level) {
    HeroSavedData& record = SettingsSaveData().HeroSavedDataList[heroId];
    // A win at a lower difficulty takes nothing away: with 5 on record, a win at 3 leaves 5.
    record.MaxLevelAchieved = std::max(record.MaxLevelAchieved, level);
    record.MaxExpertScore = std::max(record.MaxExpertScore, Services::SkillService().ExpertScore);
    Save();
}

int32_t SettingsDataService::GetHighestExpertScore() const {
    int32_t highest = 0;
    for (auto& [hero, record] : SettingsSaveData().HeroSavedDataList)
        highest = std::max(highest, record.MaxExpertScore);
    return highest;
}

int32_t SettingsDataService::GetCountDifficultyCompletedForFaction(const std::string& factionType,
                                                                   int32_t difficulty) const {
    // A hero who isn't found in the database counts only when no faction is asked for. With
    // records of 2, 3 and 5, difficulty 3 gives two heroes.
    auto counts = [&](const auto& entry) {
        const HeroData* hero = Database::Find<HeroData>(entry.first);
        bool isOfFaction = factionType.empty() || (hero && hero->factionType == factionType);
        return isOfFaction && entry.second.MaxLevelAchieved >= difficulty;
    };
    return static_cast<int32_t>(std::ranges::count_if(SettingsSaveData().HeroSavedDataList, counts));
}

void SettingsDataService::CrossValidateBadges() {
    constexpr int32_t LastWithoutScore = 4;
    bool isChanged = false;
    for (auto& [hero, record] : SettingsSaveData().HeroSavedDataList) {
        // A record of level 4 with a score of 120 loses the score, one of level 5 keeps it. Scores
        // already at 0 are passed over, so that the data is saved only when something has changed.
        if (record.MaxLevelAchieved > LastWithoutScore || record.MaxExpertScore <= 0) continue;
        record.MaxExpertScore = 0;
        isChanged = true;
    }
    if (isChanged) Save();
}

// -- the picture ---------------------------------------------------------------------------------------

void SettingsDataService::ChangeQuality(int32_t index) {
    // Keeps the index inside QualityIndexes: -1 becomes 0, the highest quality, and 7 becomes 2,
    // the lowest.
    index = std::clamp(index, 0, static_cast<int32_t>(QualityIndexes.size()) - 1);
    Quality::SetLevel(QualityIndexes[static_cast<size_t>(index)]);
    SettingsSaveData().QualityIndex = index;
    SettingsSaveData().IsQualityLevelChosen = false;
    Save();
}

void SettingsDataService::ChangeVFXQuality(int32_t index) {
    SettingsSaveData().VFXIndex = index;
    Save();
}

}  // namespace keepfront
