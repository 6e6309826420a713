#pragma once

#include "framework/save/SaveComponentTemplate.h"
#include "framework/save/SaveSystem.h"
#include "game/saved/ProgressSaveData.h"

namespace keepfront {

// What a player has seen is also kept among the preferences: whoever loses the file doesn't begin from
// nothing.
class ProgressSaveComponent : public SaveComponentTemplate<ProgressSaveData> {
public:
    std::string SaveFileName() const override { return "Progress.gd"; }
    uint32_t TargetVersion() const override { return 2; }

    // The record of the run in progress, which everybody reads and writes in place.
    static ProgressSaveData& Run() { return SaveSystem::GetComponent<ProgressSaveComponent>()->SaveData(); }

    // Notes what the player meets; false when he knew it already.
    static bool See(std::vector<std::string> ProgressSaveData::*list, const std::string& id);
    bool IsSeenDisabled = false;  // nothing is noted
    // Adds what the player has met according to another record; true when something of it was new.
    bool Remember(ProgressSaveData& known);

    void CreateNewSaveObject() override;

    void SaveToStoredPreferences() override;
    static void DeleteSpecificPrefs();

protected:
    void Upgrade(uint32_t savedVersion, uint32_t currentVersion) override;
    void ReconcileWithStoredPreferences() override;
};

}  // namespace keepfront
