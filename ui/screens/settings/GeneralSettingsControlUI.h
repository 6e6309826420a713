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
    FIELDS(languageDropdown, VFXDropdown, VFXHolder, advancedLocHolder)
    ACTIONS(ChangeLanguage, SetAdvancedLoc, ChangeVFXQuality, SetCameraPanSpeed, SetCameraZoomSpeed,
            OnSupportClick)

    void ChangeLanguage(int32_t index);
    void SetAdvancedLoc(bool value);  // detailed texts, where a language has both kinds
    void ChangeVFXQuality(int32_t index);
    void SetCameraPanSpeed(float value);
    void SetCameraZoomSpeed(float value);
    void OnSupportClick();

protected:
    void OnEnable() override;

private:
    void SelectLanguage(const std::string& code);
    void InitializeLanguages();
    void UpdateVFXDropdown();
};

}  // namespace keepfront
