#pragma once

#include "dormant/localization/FontReplacementData.h"

namespace keepfront {

ENUM(LocEvent, Update)  // the texts have changed

// Texts by id for games that keep them in language assets. This game reads its own from engine/core/Texts.h;
// nobody calls Initialize here, and until then every text is a marker for all to see.
class Localization {
public:
    static void Initialize();
    static void ChangeLanguage(keepfront::Language language);
    static std::optional<keepfront::Language> CurrentLanguage();
    // Texts that come later than the others. Until they are here, the language is loading.
    static void LoadCurrentLanguageFromServer();
    static bool LoadingLanguage();

    static std::string GetText(const std::string& id);
    static bool DoesTextExist(const std::string& id);
    static std::vector<keepfront::Language> GetAllLanguages();
    static std::vector<keepfront::Language> GetAllLanguagesWithValues();  // those that can be chosen

    static void HandleFontReplacement(Label& text, const InitialFontValues& initialValues);
    static void ResetToDefaultFont(Label& text, const InitialFontValues& initialValues);

    static const IInputMapper* InputMapper();  // or nothing
};

}  // namespace keepfront
