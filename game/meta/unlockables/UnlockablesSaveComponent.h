#pragma once

#include "engine/core/Ordered.h"
#include "framework/save/SaveComponentTemplate.h"
#include "game/meta/unlockables/UnlockConditionSaveData.h"

#include <memory>

namespace keepfront {

// Something that isn't open to every player from the start.
struct UnlockableEntitySaveData : BaseSaveData {
    KeptWithRun<bool> AlreadyDisplayed;  // the player knows that it is open: from then on he has it
    bool IsRead = false;                 // its card, also if the run goes back to before it
    OrderedMap<std::string, std::unique_ptr<UnlockConditionSaveData>> UnlockableConditionsSD;
    FIELDS_OF(BaseSaveData, AlreadyDisplayed, IsRead, UnlockableConditionsSD)

    bool IsUnlocked(const std::string& key) const;
    void KeepProgress();
    void TakeBackProgress();
};

struct UnlockablesSaveData : BaseSaveData {
    int32_t maxDifficultyUnlocked = 0;
    // By the id of a hero, a doctrine or a building; a building's second and third upgrades have "AdvUpg"
    // behind it.
    OrderedMap<std::string, UnlockableEntitySaveData> LockedEntities;
    bool endlessMode = false;
    int32_t victoryCount = -1;
    bool isDifficultyUnread = false, isEndlessModeUnread = false;  // open, but the player has yet to read it
    FIELDS_OF(BaseSaveData, maxDifficultyUnlocked, LockedEntities, endlessMode, victoryCount,
              isDifficultyUnread, isEndlessModeUnread)

    void AfterDecode() override;
};

// Keeps a backup in the preferences, which only ever adds to what the file holds.
class UnlockablesSaveComponent : public SaveComponentTemplate<UnlockablesSaveData> {
public:
    std::string SaveFileName() const override { return "Unlockables.gd"; }
    uint32_t TargetVersion() const override { return 3; }
    bool ReadPrefsAutomaticly() const override { return false; }  // first the service brings it up to date

    void ReconcileWithStoredPreferences() override;
    void SaveToStoredPreferences() override;
    void DeleteSpecificPrefs();

protected:
    void Upgrade(uint32_t savedVersion, uint32_t currentVersion) override;

private:
    void Restore(const std::string& key, UnlockableEntitySaveData& entity);
};

}  // namespace keepfront
