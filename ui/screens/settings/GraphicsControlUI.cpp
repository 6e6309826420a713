/*
 * Lets the player set vertical sync, resolution, screen mode and quality, and saves each choice at
 * once. Changes of size or mode go to the window first and then through KeepWindow, which stores
 * them and calls ShowWindow to read back what the window really has. OnUpdate watches for changes
 * of size that come from elsewhere. The resolutions are read when the page is enabled, and the
 * saved indices count within that list.
 */
#include "engine/core/Texts.h"
#include "engine/platform/Window.h"
#include "game/Services.h"
#include "game/meta/SettingsDataService.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

// The window and the picture. The page shows what is in force, and changes nothing by being opened.
class GraphicsControlUI : public UiBehaviour {
public:
    Ref<StyledToggle> vSyncValue;
    Ref<StyledDropdown> resolutionsDropdown, screenModeDropdown, qualityDropdown;
    FIELDS(vSyncValue, resolutionsDropdown, screenModeDropdown, qualityDropdown)
    ACTIONS(SetVSync, SetResolution, SetScreenMode, SetQuality)

    void SetVSync(bool boolValue) {
        Window::Current().SetVSync(boolValue);
        Settings().vSyncValue = boolValue;
        Services::SettingsDataService().Save();
    }

    void SetResolution(int32_t index) {
        // A negative index, such as the -1 shown for a size of the window's own, becomes huge in
        // the cast and is ignored as well.
        if (static_cast<size_t>(index) >= resolutions.size()) return;
        const ScreenMode mode = Window::Current().Mode();
        // Remembered apart from the window's size, so that each mode can return to its own.
        if (mode == ScreenMode::ExclusiveFullScreen) Settings().screenSizeIndex = index;
        Window::Current().SetMode(mode, SizeOf(resolutions, index));
        KeepWindow(index, mode);
    }

    // A window gets its old size back from the system, which takes its time: until then it is the screen's.
    void SetScreenMode(int32_t index) {
        constexpr auto Windowed = static_cast<int32_t>(ScreenMode::Windowed);
        auto mode = static_cast<ScreenMode>(index);
        // Reads the old mode, so it must run before KeepWindow overwrites screenMode and
        // resolutionIndex. If the window had index 3 and the screen 7, going to full screen keeps
        // 3 here and applies 7; going back picks 3 again.
        if (Settings().screenMode == Windowed) Settings().windowSizeIndex = Settings().resolutionIndex;
        const int32_t size = index == Windowed ? Settings().windowSizeIndex : Settings().screenSizeIndex;
        Window::Current().SetMode(mode, index == Windowed ? std::nullopt : SizeOf(resolutions, size));
        KeepWindow(size, mode);
    }

    void SetQuality(int32_t index) {
        // The index is cast straight to the enum, so the options must stand in the order of its
        // values, counted from zero. The same holds for the screen mode.
        Quality::SetLevel(static_cast<QualityLevel>(index));
        Settings().qualityLevel = index;
        Settings().QualityIndex = -1;
        Settings().IsQualityLevelChosen = true;
        Services::SettingsDataService().Save();
    }

private:
    static constexpr const char* QualityKeyPrefix = "UI.Settings_Graphics_Quality_";
    static constexpr const char* WindowModeKeyPrefix = "UI.Settings_Graphics_WindowMode_";

    std::vector<Resolution> resolutions;
    glm::ivec2 shownSize{0};

    static SettingsSaveData& Settings() { return Services::SettingsDataService().SettingsSaveData(); }

    void OnEnable() override { InitializeWidgets(); }

    // A player may pull the window to another size while he looks at it.
    void OnUpdate() override {
        // ShowWindow stores the new size, so the lists are rebuilt once for a change and not in
        // every frame.
        if (shownSize != Window::Current().Size()) ShowWindow();
    }

    void InitializeWidgets() {
        // Set without notice, or opening the page would run SetVSync and save.
        vSyncValue->SetIsOnWithoutNotify(Window::Current().VSync());
        // Has to be read before ShowWindow, which lists these sizes and searches them.
        resolutions = Window::Current().Resolutions();
        ShowWindow();
        qualityDropdown->SetOptions(Named<QualityLevel>(QualityKeyPrefix),
                                    static_cast<int32_t>(Quality::Level()));
    }

    void KeepWindow(int32_t resolutionIndex, ScreenMode mode) {
        Settings().resolutionIndex = resolutionIndex;
        Settings().screenMode = static_cast<int32_t>(mode);
        Settings().IsWindowChosen = true;
        Services::SettingsDataService().Save();
        ShowWindow();
    }

    // The count of all when the window has a size of its own.
    int32_t FindResolution() const {
        glm::ivec2 size = Window::Current().Size();
        // The refresh rate is not compared, so among entries of equal size the first one is found.
        auto fits = [&](const Resolution& one) { return one.width == size.x && one.height == size.y; };
        return static_cast<int32_t>(std::ranges::find_if(resolutions, fits) - resolutions.begin());
    }

    void ShowWindow() {
        shownSize = Window::Current().Size();
        std::vector<std::string> sizes;
        for (const Resolution& one : resolutions) {
            sizes.push_back(fmt::format("{} × {}", one.width, one.height));
            // A rate of 60 gives "1920 × 1080, 60 Hz"; at 0 the rate is left out.
            if (one.refreshRate > 0) sizes.back() += fmt::format(", {} Hz", one.refreshRate);
        }
        int32_t present = FindResolution();
        // FindResolution returns the count when nothing fits. That becomes -1, and the window's
        // real size is passed as text.
        resolutionsDropdown->SetOptions(sizes, present < static_cast<int32_t>(sizes.size()) ? present : -1,
                                        fmt::format("{} × {}", shownSize.x, shownSize.y));
        ScreenMode mode = Window::Current().Mode();
        // A window can always be resized, an exclusive full screen only if the platform window
        // allows it, and in other modes the list is locked.
        bool hasChoice = mode == ScreenMode::Windowed ||
                         (mode == ScreenMode::ExclusiveFullScreen && Window::Current().CanResizeScreen());
        resolutionsDropdown->SetInteractable(hasChoice);
        screenModeDropdown->SetOptions(Named<ScreenMode>(WindowModeKeyPrefix), static_cast<int32_t>(mode));
    }

    template <class E>
    static std::vector<std::string> Named(const std::string& prefix) {
        std::vector<std::string> names;
        // The key is the prefix plus the enumerator's name, as in
        // "UI.Settings_Graphics_WindowMode_Windowed", so renaming an enumerator calls for a new
        // text key.
        for (auto& one : EnumItems<E>()) names.push_back(Texts::Find(prefix + std::string(one.name)));
        return names;
    }
};
COMPONENT(GraphicsControlUI)

}  // namespace keepfront
