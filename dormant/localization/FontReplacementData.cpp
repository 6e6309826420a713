/*
 * Reads font rules from a JSON asset and applies the one that fits a label's first style.
 */
#include "dormant/localization/FontReplacementData.h"

#include "engine/core/Files.h"

namespace keepfront {

std::unique_ptr<FontReplacementData> FontReplacementData::LoadAsset(const std::string& path) {
    auto text = ReadFile(Folders::Content() / (path + ".json"));
    if (!text) return nullptr;
    auto made = std::make_unique<FontReplacementData>();
    ReadText(*text, *made, path);
    return made;
}

bool FontReplacementLanguageData::CheckAndReplaceFont(Label& text,
                                                      const InitialFontValues& initialValues) const {
    const FontReplacementRule* fitting = nullptr;
    for (const FontReplacementRule& rule : fontReplacementRules) {
        if (rule.originalFont == initialValues.initialFont) fitting = &rule;
    }
    if (!fitting) return false;
    text.SetStyle(fitting->replacedFont);
    // The factor applies to the first size and not the present one, so repeated calls don't add
    // up: 20 times 0.8 gives 16 each time.
    if (fitting->scaleFontSize) text.SetFontSize(initialValues.initialFontSize * fitting->fontSize);
    return true;
}

}  // namespace keepfront
