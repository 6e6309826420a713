#pragma once

#include "framework/services/IService.h"
#include "game/saved/CompanionSaveData.h"
#include "game/saved/ProgressSaveData.h"

namespace keepfront {

class CompanionSaveComponent;
class ProgressSaveComponent;

// The save of the run in progress, and its companion, which knows the paths that conflicts have removed.
class ProgressDataService : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override {}

    // Everybody reads and writes these in place.
    keepfront::ProgressSaveData& ProgressSaveData() const;
    keepfront::CompanionSaveData& CompanionSaveData() const;

    bool IsLoading = false;  // a saved run is being restored: nobody gains or pays twice

    // Adds what the run keeps elsewhere, and asks for the file to be written.
    void Save();
    // The same without the run: what stands in the save is all that counts.
    void BaseSave();
    // Marks the run's file alone, also while a repeated lesson keeps the run from being saved.
    void SetDirty();
    // At the end of a round.
    void Save(int32_t roundIndex);
    // The run is over, or the player goes on with it after all.
    void MarkAsExpired(bool isExpired = true);
    void UnmarkAsExpired() { MarkAsExpired(false); }
    // Whatever the player did since the last save is as if it hadn't happened.
    void Reload();

    // While it is disabled, nothing that the player meets gets into the codex.
    void DisableSeen();
    void EnableSeen();
    bool IsSeenDisabled() const;

    // What the player has seen, kept a second time.
    void WritePlayerPrefsBackup();
    static void DeletePlayerPrefsBackup();

    int32_t GetNumberOfUpgrades() const;  // of all buildings

    // Forgets the run.
    void Clean();

    // Before a saved run goes on: a companion that belongs to another round begins anew.
    void SecurityCheck();
    void CleanCompanion();
    void SaveCompanion();

private:
    ProgressSaveComponent* progress = nullptr;
    CompanionSaveComponent* companion = nullptr;

    void CommonSaveProcess();
    void SaveBuildings();
};

}  // namespace keepfront
