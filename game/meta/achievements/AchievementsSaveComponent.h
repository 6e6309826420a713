/*
 * Defines the saved list of completed achievements, each with its id and date, and the component
 * that searches and extends it. Being in the list is what makes an achievement complete, so there
 * is no separate flag.
 */
#pragma once

#include "framework/save/SaveComponentTemplate.h"

#include <vector>

namespace keepfront {

struct AchievementSaveData {
    std::string id;
    DateTime dateObtained;
    FIELDS(id, dateObtained)
};

struct AchievementsSaveData : BaseSaveData {
    std::vector<AchievementSaveData> AchievementCompleteList;  // in the order in which they were reached
    FIELDS_OF(BaseSaveData, AchievementCompleteList)
};

class AchievementsSaveComponent : public SaveComponentTemplate<AchievementsSaveData> {
public:
    std::string SaveFileName() const override { return "AchievementsV2.gd"; }
    uint32_t TargetVersion() const override { return 1; }

    bool IsComplete(const std::string& uniqueId) { return Find(uniqueId); }
    DateTime GetCompletionDate(const std::string& uniqueId);
    void SetComplete(const std::string& uniqueId);

private:
    // Null if there is no such record. The pointer leads into the vector, so the next SetComplete
    // may invalidate it.
    const AchievementSaveData* Find(const std::string& uniqueId);
};

}  // namespace keepfront
