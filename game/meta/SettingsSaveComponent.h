#pragma once

#include "engine/core/Ordered.h"
#include "framework/save/SaveComponentTemplate.h"

namespace keepfront {

// What a player has reached with a hero.
struct HeroSavedData {
    bool IsNew = false;  // unlocked, and not yet looked at
    int32_t MaxLevelAchieved = 0;
    int32_t MaxExpertScore = 0;
    FIELDS(IsNew, MaxLevelAchieved, MaxExpertScore)
};

// What belongs to the player and his device, whatever run he plays.
struct SettingsSaveData : BaseSaveData {
    float VolumeLevel = 0;  // of older saves
    float GameSoundsVolumeLevel = 1, UISoundsVolumeLevel = 1, MusicVolumeLevel = 1;
    bool SoundMuted = false, MusicMuted = false;
    std::string SelectedLocaleCode;  // empty: not chosen yet
    OrderedMap<std::string, HeroSavedData> HeroSavedDataList;

    int32_t vSyncValue = 0;  // above 0: on
    int32_t resolutionIndex = 0, screenMode = 0, qualityLevel = 0;
    int32_t windowSizeIndex = -1;  // the resolution chosen for a window, to which full screen leads back
    int32_t screenSizeIndex = -1;  // and the one chosen for full screen; -1: as the desktop
    float cameraPanSpeed = 50, cameraZoomSpeed = 1000;
    std::optional<float> cameraHeading;  // from where the player wants to see the board
    // He has turned the view himself in this run; whose own save holds only what stood as the round began.
    bool IsHeadingChosen = false;
    int32_t completedGameCount = 0;  // runs that came to an end
    bool isAdvancedLoc = true;
    bool ShowSellConfirmation = true;
    int32_t cumulativePlayTime = 0;  // in seconds
    bool ShowWaveEndAchievement = true;
    int32_t VFXIndex = -1, QualityIndex = -1;  // -1: never chosen
    int32_t MeasuredPixels = 0;                // of the window for which the game has last chosen it
    // Before these the window and the picture are as the program begins them, and the values above mean
    // nothing.
    bool IsWindowChosen = false, IsQualityLevelChosen = false;
    FIELDS_OF(BaseSaveData, VolumeLevel, GameSoundsVolumeLevel, UISoundsVolumeLevel, MusicVolumeLevel,
              SoundMuted, MusicMuted, SelectedLocaleCode, HeroSavedDataList, vSyncValue, resolutionIndex,
              screenMode, qualityLevel, cameraPanSpeed, cameraZoomSpeed, cameraHeading, completedGameCount,
              isAdvancedLoc, ShowSellConfirmation, cumulativePlayTime, ShowWaveEndAchievement, VFXIndex,
              QualityIndex, MeasuredPixels, IsWindowChosen, IsQualityLevelChosen, IsHeadingChosen,
              windowSizeIndex, screenSizeIndex)
};

// What heroes have reached is also kept among the preferences, and comes back from there when the file is
// lost.
class SettingsSaveComponent : public SaveComponentTemplate<SettingsSaveData> {
public:
    std::string SaveFileName() const override { return "Settings.gd"; }
    uint32_t TargetVersion() const override { return 2; }

    void SaveToStoredPreferences() override;
    void DeleteSpecificPrefs();

protected:
    void Upgrade(uint32_t savedVersion, uint32_t currentVersion) override;
    void ReconcileWithStoredPreferences() override;
};

}  // namespace keepfront
