/*
 * Applies the saved settings to the renderer and the window, one method for each matter. Each
 * reads the save component anew, so that has to be there before the first call.
 */
#include "device/settings/SettingsBootstrap.h"

#include "engine/platform/Window.h"
#include "engine/render/Quality.h"
#include "framework/save/SaveSystem.h"
#include "game/meta/SettingsDataService.h"

namespace keepfront {

COMPONENT(SettingsBootstrap)

static const SettingsSaveData& Settings() {
    return SaveSystem::GetComponent<SettingsSaveComponent>()->SaveData();
}

void SettingsBootstrap::InitializeQuality() {
    constexpr auto& Levels = SettingsDataService::QualityIndexes;
    // A negative index becomes a huge one here, so the single comparison with the size below
    // refuses both ends. The level then stays as it is.
    const auto index = static_cast<size_t>(Settings().QualityIndex);
    if (Settings().IsQualityLevelChosen) {
        Quality::SetLevel(static_cast<QualityLevel>(Settings().qualityLevel));
    } else if (index < Levels.size()) {
        Quality::SetLevel(Levels[index]);
    }
}

void SettingsBootstrap::InitializeVsync() { Window::Current().SetVSync(Settings().vSyncValue > 0); }

void SettingsBootstrap::InitializeResolution() {
    if (!Settings().IsWindowChosen) return;
    Window& window = Window::Current();
    const std::vector<Resolution> all = window.Resolutions();
    auto mode = static_cast<ScreenMode>(std::clamp(Settings().screenMode, 0, 3));
    // Other modes take two steps: first a window of its own saved size, then the wanted mode with
    // its resolution.
    if (mode != ScreenMode::Windowed)
        window.SetMode(ScreenMode::Windowed, SizeOf(all, Settings().windowSizeIndex));
    window.SetMode(mode, SizeOf(all, Settings().resolutionIndex));
}

}  // namespace keepfront
