/*
 * Connects the settings page's controls with the texts, the saved settings and the camera signals.
 * Enabling the page fills the dropdowns from the present state. A new language goes through
 * SelectLanguage, which saves it, switches the texts and refreshes the labels made from them.
 * Dropdown indices refer to a list that is computed anew at each use, so filling and reading must
 * go by the same rule.
 */
#include "ui/screens/settings/GeneralSettingsControlUI.h"

#include "engine/core/Texts.h"
#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/CameraControl.h"
#include "game/meta/SettingsDataService.h"
#include "presentation/effects/VisualEffectPool.h"
#include "ui/toolkit/views/BasicWindow.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(GeneralSettingsControlUI)

static SettingsDataService& Service() { return Services::SettingsDataService(); }
static SettingsSaveData& Settings() { return Service().SettingsSaveData(); }

// -- languages -------------------------------------------------------------------------------------

constexpr const char* KEY_PREFIX = "UI.Language_";

// Whoever has detailed texts and plain ones. All others have one kind.
struct Locale {
    std::string_view code, counterpart;
    bool isAdvanced;
};
// Each pair stands here twice, once from either side, so the counterpart can be found from both. A
// new pair needs two rows with opposite isAdvanced.
constexpr Locale Locales[] = {{"en", "ENP", true},  {"fr", "FRP", true},  {"es", "ESP", true},
                              {"ru", "RUP", true},  {"ENP", "en", false}, {"FRP", "fr", false},
                              {"ESP", "es", false}, {"RUP", "ru", false}};

// Null means that the language has one kind of text.
static const Locale* FindLocale(const std::string& code) {
    auto found = std::ranges::find(Locales, code, &Locale::code);
    return found == std::end(Locales) ? nullptr : found;
}

static std::vector<std::string> OfferedLanguages(bool isAdvanced) {
    std::vector<std::string> codes = Texts::Languages();
    std::erase_if(codes, [&](const std::string& code) {
        const Locale* locale = FindLocale(code);
        // For detailed texts "en" stays and "ENP" goes; for plain ones it is the other way round.
        // A language outside the table stays in both lists if it is supported.
        return (locale && locale->isAdvanced != isAdvanced) ||
               !GlobalSettingsData::Instance().IsLanguageSupported(code);
    });
    return codes;
}

void GeneralSettingsControlUI::InitializeLanguages() {
    const std::vector<std::string> codes = OfferedLanguages(Settings().isAdvancedLoc);
    std::vector<std::string> names;
    for (const std::string& code : codes) names.push_back(Texts::Find(KEY_PREFIX + code));
    auto present = std::ranges::find(codes, Texts::Language());
    // When the present language is not among those offered, the index is -1 and its name is passed
    // separately.
    languageDropdown->SetOptions(names,
                                 present == codes.end() ? -1 : static_cast<int32_t>(present - codes.begin()),
                                 Texts::Find(KEY_PREFIX + Texts::Language()));
}

void GeneralSettingsControlUI::SelectLanguage(const std::string& code) {
    Settings().SelectedLocaleCode = code;
    Service().Save();
    Texts::SetLanguage(code);
    // Its options are finished strings in the old language, so they have to be looked up again.
    UpdateVFXDropdown();
}

void GeneralSettingsControlUI::ChangeLanguage(int32_t index) {
    // The index counts within the list that InitializeLanguages showed, so the same filter must be
    // used here. at() throws for an index outside it.
    SelectLanguage(OfferedLanguages(Settings().isAdvancedLoc).at(static_cast<size_t>(index)));
    InitializeLanguages();
}

void GeneralSettingsControlUI::SetAdvancedLoc(bool value) {
    const Locale* present = FindLocale(Texts::Language());
    // With "en" in force and value false, this finds "ENP". A language that already fits, or has
    // one kind only, is kept.
    std::string other(present && present->isAdvanced != value ? present->counterpart : "");
    // The counterpart may be unsupported; then the present language stays.
    if (std::ranges::count(OfferedLanguages(value), other)) SelectLanguage(other);
    InitializeLanguages();
}

// -- everything else -------------------------------------------------------------------------------

void GeneralSettingsControlUI::OnEnable() {
    InitializeLanguages();
    // The switch has a use only if it changes what is offered.
    advancedLocHolder->SetActive(OfferedLanguages(false) != OfferedLanguages(true));
    VFXHolder->SetActive(VisualEffectPool::VFXWasEnabledOnBoot());
    UpdateVFXDropdown();
}

void GeneralSettingsControlUI::UpdateVFXDropdown() {
    // The order matters: the present state is given as index 0 for quality and 1 for performance.
    VFXDropdown->SetOptions(
        {Texts::Find("UI.Settings_VFX_Quality"), Texts::Find("UI.Settings_VFX_Performance")},
        VisualEffectPool::IsVFXEnabled() ? 0 : 1);
}

void GeneralSettingsControlUI::ChangeVFXQuality(int32_t index) { Service().ChangeVFXQuality(index); }

void GeneralSettingsControlUI::SetCameraPanSpeed(float value) { CameraControl::Instance().onPanSpeed(value); }

void GeneralSettingsControlUI::SetCameraZoomSpeed(float value) {
    CameraControl::Instance().onZoomSpeed(value);
}

void GeneralSettingsControlUI::OnSupportClick() {
    // The page must lie within a BasicWindow, which opens the support view.
    GetObject().GetInParents<BasicWindow>()->Open(ViewId::SupportView);
}

}  // namespace keepfront
