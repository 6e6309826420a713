/*
 * Passes slider and mute changes on to SoundManager and, at each enabling, sets the sliders from
 * the saved levels and mute flags. Nothing here writes the settings itself.
 */
#include "game/Services.h"
#include "game/meta/SettingsDataService.h"
#include "presentation/sound/SoundManager.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

// How loud the game is. What is muted keeps its level.
class SoundControlUI : public UiBehaviour {
public:
    Ref<StyledSlider> gameSoundsSlider, musicSlider;
    FIELDS(gameSoundsSlider, musicSlider)
    ACTIONS(SetGameSoundsVolume, SetMusicVolume, ToggleMuteSound, ToggleMuteVolume)

    void SetGameSoundsVolume(float sliderValue) {
        SoundManager::Instance()->SetGameSoundsVolume(sliderValue);
    }
    void SetMusicVolume(float sliderValue) { SoundManager::Instance()->SetMusicVolume(sliderValue); }

    void ToggleMuteSound(bool muted) {
        // Muting locks the slider where it stands, so its value is still there to be sent below
        // and after unmuting.
        gameSoundsSlider->SetInteractable(!muted);
        SetGameSoundsVolume(gameSoundsSlider->Value());
    }
    void ToggleMuteVolume(bool muted) {
        musicSlider->SetInteractable(!muted);
        SetMusicVolume(musicSlider->Value());
    }

private:
    static SettingsSaveData& Settings() { return Services::SettingsDataService().SettingsSaveData(); }

    void OnEnable() override { InitializeSliders(); }

    void InitializeSliders() {
        // Set silently, so that showing a saved level doesn't send it back to SoundManager as a
        // change.
        gameSoundsSlider->SetValueWithoutNotify(Settings().GameSoundsVolumeLevel);
        musicSlider->SetValueWithoutNotify(Settings().MusicVolumeLevel);
        gameSoundsSlider->SetInteractable(!Settings().SoundMuted);
        musicSlider->SetInteractable(!Settings().MusicMuted);
    }
};
COMPONENT(SoundControlUI)

}  // namespace keepfront
