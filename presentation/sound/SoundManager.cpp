/*
 * Volumes travel from the saved settings through the setters to the mixer parameters, and each
 * setter saves the settings again. The level of the world's sounds is also kept in the
 * preferences, where the bootstrap finds it on waking, without asking the settings service.
 */
#include "presentation/sound/SoundManager.h"

#include "engine/core/Preferences.h"
#include "framework/audio/AudioManager.h"
#include "game/Services.h"
#include "game/meta/SettingsDataService.h"

namespace keepfront {

COMPONENT(SoundManager)
COMPONENT(SoundBootstrap)

static const char* const lastGameSounds = "gameSounds";

static void Apply(float level, std::string_view parameter) {
    if (AudioManager* manager = AudioManager::Instance()) manager->SetVolume(level, parameter);
}

void SoundManager::OnInitialize() {
    // Going through the setters applies muting here too. Unless muted, it also makes the saved
    // interface level equal to that of the game sounds.
    const SettingsSaveData& settings = Services::SettingsDataService().SettingsSaveData();
    SetGameSoundsVolume(settings.GameSoundsVolumeLevel);
    SetMusicVolume(settings.MusicVolumeLevel);
}

void SoundManager::SetGameSoundsVolume(float sliderValue) {
    SettingsDataService& service = Services::SettingsDataService();
    SettingsSaveData& settings = service.SettingsSaveData();
    if (!settings.SoundMuted) settings.GameSoundsVolumeLevel = settings.UISoundsVolumeLevel = sliderValue;
    // If 0.5 is saved and the slider gives 0.7 while muted, 0.5 stays saved and the mixer gets 0.
    const float level = settings.SoundMuted ? 0 : sliderValue;
    Apply(level, "GameSoundsVolume");
    Apply(level, "UISoundsVolume");
    service.Save();
    // This is the level after muting, so a muted game also starts silent in SoundBootstrap.
    Preferences::SetFloat(lastGameSounds, level);
}

void SoundManager::SetMusicVolume(float sliderValue) {
    SettingsDataService& service = Services::SettingsDataService();
    SettingsSaveData& settings = service.SettingsSaveData();
    if (!settings.MusicMuted) settings.MusicVolumeLevel = sliderValue;
    Apply(settings.MusicMuted ? 0 : sliderValue, "MusicVolume");
    service.Save();
}

void SoundBootstrap::OnWake() {
    // Without a stored level the mixer is left as it is; a default of 0 would silence the first
    // start.
    if (Preferences::Has(lastGameSounds)) Apply(Preferences::GetFloat(lastGameSounds), "GameSoundsVolume");
}

}  // namespace keepfront
