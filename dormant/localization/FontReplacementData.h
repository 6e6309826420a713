#pragma once

#include "dormant/localization/LanguageData.h"
#include "engine/ui/Label.h"

namespace keepfront {

// How a label was written before anybody replaced anything.
struct InitialFontValues {
    std::string initialFont;  // the name of its style
    float initialFontSize = 0;
};

// Texts of this style wear another one in a language that needs other letters.
struct FontReplacementRule {
    std::string originalFont, replacedFont;
    bool scaleFontSize = false;
    float fontSize = 1;  // times the size that the text had at first
    FIELDS(originalFont, replacedFont, scaleFontSize, fontSize)
};

struct FontReplacementLanguageData {
    keepfront::Language language = keepfront::Language::English;
    std::vector<FontReplacementRule> fontReplacementRules;  // the last that fits counts
    FIELDS(language, fontReplacementRules)

    bool CheckAndReplaceFont(Label& text, const InitialFontValues& initialValues) const;
};

class FontReplacementData : public Asset {
public:
    std::vector<FontReplacementLanguageData> languageData;
    FIELDS(languageData)

    static std::unique_ptr<FontReplacementData> LoadAsset(const std::string& path);
};

}  // namespace keepfront
