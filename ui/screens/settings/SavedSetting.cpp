/*
 * Binds one control to the saved setting whose name equals field. On waking it walks the fields of
 * SettingsSaveData, and the type of the match decides whether a toggle or a slider is wired.
 * Enabling then shows the stored value, and a change of the control writes it back and saves.
 */
#include "framework/logging/LoggingExtensions.h"
#include "game/Services.h"
#include "game/meta/SettingsDataService.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

// The switch or the slider beside it shows and sets what SettingsSaveData calls by this name.
class SavedSetting : public UiBehaviour {
public:
    std::string field;
    bool isInverted = false;  // the switch is on while the field isn't
    Event<bool> onSwitched;   // for whoever reads the field
    FIELDS(field, isInverted, onSwitched)

private:
    // Stays in place when no name matches or the field is neither bool nor float, so enabling logs
    // the name.
    std::function<void()> show = [this] { LogError(*this, "There is no setting {0}.", field); };

    void OnWake() override {
        SettingsSaveData::EachField([this](std::string_view name, auto get) {
            if (name != field) return;
            auto kept = [get]() -> auto& { return get(Services::SettingsDataService().SettingsSaveData()); };
            if constexpr (std::is_same_v<decltype(kept()), bool&>) {
                // Set silently, or merely showing the value would save it and fire onSwitched.
                show = [=, this] { Get<StyledToggle>()->SetIsOnWithoutNotify(kept() != isInverted); };
                Get<StyledToggle>()->onValueChanged.Add(this, [=, this](bool isOn) {
                    // With isInverted, a switch turned on stores false, and one turned off stores
                    // true.
                    kept() = isOn != isInverted;
                    Services::SettingsDataService().Save();
                    onSwitched(isOn);
                });
            } else if constexpr (std::is_same_v<decltype(kept()), float&>) {
                show = [=, this] { Get<StyledSlider>()->SetValueWithoutNotify(kept()); };
                Get<StyledSlider>()->onValueChanged.Add(this, [=](float value) {
                    kept() = value;
                    Services::SettingsDataService().Save();
                });
            }
        });
    }
    void OnEnable() override { show(); }
};
COMPONENT(SavedSetting)

}  // namespace keepfront
