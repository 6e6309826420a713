/*
 * Keeps the loaded languages and the one in use in process-wide state and answers requests for
 * texts and fonts from it. Initialize loads the assets and picks a language by stored choice,
 * device language or English; ChangeLanguage swaps it later and stores the choice. Both go through
 * Use, which sets the language, its font rules and its cache together. After a change
 * LocEvent::Update tells labels to read their texts again, at once or when the texts from the
 * server have come.
 */
#include "dormant/localization/Localization.h"

#include "dormant/data/ManagedDataHandler.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Preferences.h"
#include "engine/core/ProcessState.h"
#include "engine/platform/Device.h"
#include "framework/messaging/MessageRelay.h"

namespace keepfront {

struct LocalizationState {
    Ref<LocalizationData> data;
    std::vector<Ref<LanguageData>> allLanguageData;
    Ref<LanguageData> currentLanguage;
    Ref<FontReplacementData> fontReplacementData;
    // Points into the languageData of the asset above, so that vector must not change while this
    // is set.
    const FontReplacementLanguageData* fontReplacementCurrentData = nullptr;
    // Starts as true and turns false only when LoadCurrentLanguageFromServer finishes; Initialize
    // doesn't clear it.
    bool isLoading = true;
};
static ProcessState<LocalizationState> state;

static const char* const LanguageKey = "Localization.Language";

// Looks the data up on first need and keeps it. While there is no registry it returns null, and
// the next call tries again.
static LocalizationData* Data() {
    ManagedDataResources* registry = state->data ? nullptr : ManagedDataHandler::DataResources();
    if (registry) state->data = registry->GetRootData<LocalizationData>();
    return state->data;
}

const IInputMapper* Localization::InputMapper() { return Data() ? Data()->inputMapper.get() : nullptr; }

// With needsTexts, languages that are unavailable or have no text are passed over. A stored or
// explicit choice doesn't ask for that.
static LanguageData* Find(Language language, bool needsTexts) {
    for (LanguageData* one : state->allLanguageData) {
        if (one->language == language && (!needsTexts || (one->isAvailable && !one->IsEmpty()))) return one;
    }
    return nullptr;
}

static void Use(LanguageData& language) {
    state->currentLanguage = &language;
    state->fontReplacementCurrentData = nullptr;
    if (state->fontReplacementData) {
        auto& all = state->fontReplacementData->languageData;
        auto found = std::ranges::find(all, language.language, &FontReplacementLanguageData::language);
        if (found != all.end()) state->fontReplacementCurrentData = &*found;
    }
    language.RebuildCache();
}

// Its file is named like the language, or else like its code.
static std::optional<Language> SystemLanguage() {
    // The first code that the device language starts with wins, so zh_TW must stand before zh:
    // zh_TW gives ChineseTraditional, while zh_CN goes on to zh and gives ChineseSimplified.
    constexpr std::pair<std::string_view, Language> Codes[] = {{"en", Language::English},
                                                               {"fr", Language::French},
                                                               {"de", Language::German},
                                                               {"ko", Language::Korean},
                                                               {"pl", Language::Polish},
                                                               {"pt", Language::Portuguese},
                                                               {"ru", Language::Russian},
                                                               {"es", Language::Spanish},
                                                               {"zh_TW", Language::ChineseTraditional},
                                                               {"zh", Language::ChineseSimplified}};
    const std::string system = Device::Language();
    for (auto& [code, language] : Codes) {
        if (system.starts_with(code)) return language;
    }
    return {};
}

void Localization::Initialize() {
    LocalizationData* data = Data();
    if (!data) return Log::Warning("There is no LocalizationData.");
    state->allLanguageData.clear();
    std::error_code none;
    // With the error code, a folder that can't be opened gives an empty range instead of an
    // exception.
    for (auto& file : std::filesystem::directory_iterator(Folders::Content() / data->dataPath, none)) {
        std::string name = file.path().stem();
        if (name == data->fontReplacementPath) continue;
        state->allLanguageData.emplace_back(Assets::Load<LanguageData>(data->dataPath + "/" + name));
    }
    // The order of a directory is unspecified; sorting gives GetAllLanguages the order of the
    // enum.
    std::ranges::sort(state->allLanguageData, {}, [](auto& one) { return one->language; });
    // Must be loaded before Use below, which picks the font rules of the chosen language.
    state->fontReplacementData =
        Assets::Load<FontReplacementData>(data->dataPath + "/" + data->fontReplacementPath);

    LanguageData* chosen = nullptr;
    const std::string stored = Preferences::GetText(LanguageKey);
    // A stored choice shuts out the device language: if its name is unknown or no asset has that
    // language, English is next.
    if (!stored.empty()) {
        if (auto language = ValueOf<Language>(stored)) chosen = Find(*language, false);
    } else if (auto language = SystemLanguage()) {
        chosen = Find(*language, true);
    }
    if (!chosen) {
        Log::Warning("Device language {} not found. Defaulting to English", Device::Language());
        chosen = Find(Language::English, false);
    }
    if (chosen) Use(*chosen);
}

void Localization::ChangeLanguage(Language language) {
    LanguageData* found = Find(language, false);
    if (!found) return Log::Warning("Language {} not found.", NameOf(language));
    Preferences::SetText(LanguageKey, std::string(NameOf(language)));
    Use(*found);
    // Update goes out once: below, or at the end of loading when texts still have to come from the
    // server.
    if (found->RequiresDeferredServerLoading()) return LoadCurrentLanguageFromServer();
    MessageRelay::Dispatch(LocEvent::Update);
}

bool Localization::LoadingLanguage() { return state->isLoading; }

void Localization::LoadCurrentLanguageFromServer() {
    auto finish = [] {
        state->isLoading = false;
        // The cache holds copies of the texts, so those that loading has brought are found only
        // after a rebuild.
        if (state->currentLanguage) state->currentLanguage->RebuildCache();
    };
    state->isLoading = true;
    // With nothing to load it finishes at once and sends no Update.
    if (!state->currentLanguage || !state->currentLanguage->RequiresDeferredServerLoading()) return finish();
    Routines::Start(ManagedDataHandler::LoadManualServerLoadingData(state->currentLanguage, [finish] {
        finish();
        MessageRelay::Dispatch(LocEvent::Update);
    }));
}

std::optional<Language> Localization::CurrentLanguage() {
    return state->currentLanguage ? std::optional(state->currentLanguage->language) : std::nullopt;
}

std::string Localization::GetText(const std::string& id) {
    std::string text;
    if (!state->currentLanguage) {
        Log::Warning("Cannot load string for id : {} because Localization has not being initialized!", id);
    } else {
        const auto& alternating = Data()->keysWithAlternatingControlStyles;
        // Only listed ids follow the control style in use now, and only if there is a mapper; the
        // others take the default style.
        text = InputMapper() && std::ranges::count(alternating, id)
                   ? state->currentLanguage->GetStringWithControlType(id)
                   : state->currentLanguage->GetString(id);
    }
    // LanguageData marks missing texts itself, so this catches only an absent language or an entry
    // whose text is empty: menu_ok becomes [MENU_OK] in magenta.
    if (!text.empty()) return text;
    std::string mark = id;
    // toupper is undefined for negative values other than EOF, hence the unsigned char.
    std::ranges::transform(mark, mark.begin(), [](unsigned char one) { return std::toupper(one); });
    return "<color=#FF00FF>[" + mark + "]</color>";
}

bool Localization::DoesTextExist(const std::string& id) {
    return state->currentLanguage && state->currentLanguage->DoesTextExist(id);
}

std::vector<Language> Localization::GetAllLanguages() {
    std::vector<Language> all;
    for (LanguageData* one : state->allLanguageData) all.push_back(one->language);
    return all;
}

std::vector<Language> Localization::GetAllLanguagesWithValues() {
    std::vector<Language> all = GetAllLanguages();
    std::erase_if(all, [](Language one) { return !Find(one, true); });
    return all;
}

void Localization::HandleFontReplacement(Label& text, const InitialFontValues& initialValues) {
    const FontReplacementLanguageData* rules = state->fontReplacementCurrentData;
    // A label without a fitting rule goes back to its first font, which undoes the style that an
    // earlier language gave it.
    if (!rules || !rules->CheckAndReplaceFont(text, initialValues)) ResetToDefaultFont(text, initialValues);
}

void Localization::ResetToDefaultFont(Label& text, const InitialFontValues& initialValues) {
    if (text.StyleName() == initialValues.initialFont) return;
    text.SetStyle(initialValues.initialFont);
    text.SetFontSize(initialValues.initialFontSize);
}

}  // namespace keepfront
