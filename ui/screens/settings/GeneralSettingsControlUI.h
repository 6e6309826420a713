#pragma once

#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

// The first page of the settings: language, effects, the camera, and what the game asks and tells.
// Whatever the player changes holds at once; opening the page changes nothing.
class GeneralSettingsControlUI : public UiBehaviour {
public:
    Ref<StyledDropdown> languageDropdown, VFXDropdown;
    Ref<SceneObject> VFXHolder;          // the row of the effects
    Ref<SceneObject> advancedLocHolder;  // the row of the switch for detailed texts
    Ref<StyledToggle> advancedLocToggle, sellConfirmationToggle, waveEndAchievementToggle;
    Ref<StyledSlider> panSpeedSlider, zoomSpeedSlider;
    FIELDS(languageDropdown, VFXDropdown, VFXHolder, advancedLocHolder, advancedLocToggle,
           sellConfirmationToggle, waveEndAchievementToggle, panSpeedSlider, zoomSpeedSlider)
    ACTIONS(ChangeLanguage, SetAdvancedLoc, ChangeVFXQuality, SetCameraPanSpeed, SetCameraZoomSpeed,
            SetSellConfirmation, SetShowWaveEndAchievement, OnSupportClick)

    void ChangeLanguage(int32_t index);
    void SetAdvancedLoc(bool value);  // detailed texts, where a language has both kinds
    void ChangeVFXQuality(int32_t index);
    void SetCameraPanSpeed(float value);
    void SetCameraZoomSpeed(float value);
    void SetSellConfirmation(bool value);
    void SetShowWaveEndAchievement(bool value);
    void OnSupportClick();

protected:
    void OnEnable() override;

private:
    void SelectLanguage(const std::string& code);
    void InitializeLanguages();
    void UpdateVFXDropdown();
};

}  // namespace keepfront
