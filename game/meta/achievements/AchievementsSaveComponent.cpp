/*
 * Looks up and appends the records of completed achievements. An id without a record counts as not
 * complete.
 */
#include "game/meta/achievements/AchievementsSaveComponent.h"

namespace keepfront {

const AchievementSaveData* AchievementsSaveComponent::Find(const std::string& uniqueId) {
    auto& all = SaveData().AchievementCompleteList;
    auto found = std::ranges::find(all, uniqueId, &AchievementSaveData::id);
    return found == all.end() ? nullptr : &*found;
}

DateTime AchievementsSaveComponent::GetCompletionDate(const std::string& uniqueId) {
    const AchievementSaveData* found = Find(uniqueId);
    // An unknown id gives a default DateTime, so ask IsComplete first.
    return found ? found->dateObtained : DateTime();
}

void AchievementsSaveComponent::SetComplete(const std::string& uniqueId) {
    // Doesn't look for an existing record; the caller has to check.
    SaveData().AchievementCompleteList.push_back({uniqueId, CurrentTime()});
    SetDirty();
}

}  // namespace keepfront
