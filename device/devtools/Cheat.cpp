/*
 * Turns cheat names into titles and lets a list parameter move between its options.
 */
#include "device/devtools/Cheat.h"

#include <cctype>

namespace keepfront {

std::string BaseCheat::DisplayName() const {
    std::string shown = name;
    for (bool isFirst = true; char& letter : shown) {
        const auto code = static_cast<unsigned char>(letter);
        letter = static_cast<char>(isFirst ? std::toupper(code) : std::tolower(code));
        // Only an underscore starts a new capital: "Add Supply" comes out as "Add supply".
        isFirst = letter == '_';
        if (isFirst) letter = ' ';
    }
    return shown;
}

void StringListParameter::SetValue(size_t value) {
    if (value >= options.size()) return;
    index = value;
    if (isTrigger) return;
    Preferences::SetText(playerPrefsName, CurrentValue());
    OnChange();
}

void StringListParameter::SetDefaultValue(const std::string& key, bool ofTrigger) {
    playerPrefsName = key;
    isTrigger = ofTrigger;
    // The text is kept, not the index, so a choice survives reordered options. One that is no
    // longer found gives index 0.
    auto kept = isTrigger ? options.end() : std::ranges::find(options, Preferences::GetText(key));
    index = kept == options.end() ? 0 : static_cast<size_t>(kept - options.begin());
}

}  // namespace keepfront
