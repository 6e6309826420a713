/*
 * Holds the preferences as one JSON object in memory, read from the data folder at first use, with
 * a flag for changes not yet written. Setters and deletions raise the flag, and Save acts on it.
 * Save first asks the keeper, if there is one, and writes the file itself when he declines. A
 * keeper fetches the text with TakeChanges, which lowers the flag, and raises it again with
 * ReturnChanges.
 */
#include "engine/core/Preferences.h"

#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"

#include <nlohmann/json.hpp>

namespace keepfront {

struct PreferenceState {
    std::filesystem::path file = Folders::Data() / Preferences::FileName;
    Json values = Json::object();
    bool changed = false;
    std::function<bool()> keeper;

    PreferenceState() {
        try {
            auto text = ReadFile(FileSet::Find(Folders::Data(), Preferences::FileName));
            if (text) values = ParseJson(*text, file.string());
        } catch (const std::exception& error) {
            Log::Error("The preferences are unreadable and start anew: {}", error.what());
        }
        // Readable JSON may still be a list or a bare number, which can't be filled by key.
        if (!values.is_object()) values = Json::object();
    }
};
static ProcessState<PreferenceState> preferences;

template <class T>
static T Get(const std::string& key, T otherwise, bool (Json::*fits)() const noexcept) {
    // A value of another kind counts as absent: with 2.5 stored, GetInt answers the default.
    // GetFloat takes whole numbers too.
    auto found = preferences->values.find(key);
    return found != preferences->values.end() && ((*found).*fits)() ? found->template get<T>() : otherwise;
}

static void Set(const std::string& key, Json value) {
    Json& slot = preferences->values[key];
    // Setting 5 where 5 stands already leaves the flag alone and causes no write.
    if (slot == value && !slot.is_null()) return;
    slot = std::move(value);
    preferences->changed = true;
}

bool Preferences::Has(const std::string& key) { return preferences->values.contains(key); }
int32_t Preferences::GetInt(const std::string& key, int32_t otherwise) {
    return Get(key, otherwise, &Json::is_number_integer);
}
float Preferences::GetFloat(const std::string& key, float otherwise) {
    return Get(key, otherwise, &Json::is_number);
}
std::string Preferences::GetText(const std::string& key, const std::string& otherwise) {
    return Get(key, otherwise, &Json::is_string);
}

void Preferences::SetInt(const std::string& key, int32_t value) { Set(key, value); }
void Preferences::SetFloat(const std::string& key, float value) { Set(key, value); }
void Preferences::SetText(const std::string& key, const std::string& value) { Set(key, value); }

void Preferences::Delete(const std::string& key) {
    // Or-ed in, so that deleting an absent key doesn't wipe out an earlier change.
    preferences->changed |= preferences->values.erase(key) > 0;
}

void Preferences::DeleteAll() {
    // Asked before the values go, since afterwards they are empty in any case.
    preferences->changed |= !preferences->values.empty();
    preferences->values = Json::object();
}

std::function<bool()>& Preferences::Keeper() { return preferences->keeper; }
void Preferences::ReturnChanges() { preferences->changed = true; }

std::string Preferences::TakeChanges() {
    return std::exchange(preferences->changed, false) ? JsonText(preferences->values, true) : "";
}

void Preferences::Save() {
    // When the keeper accepts, the flag stays up here; it falls when he calls TakeChanges.
    if (!preferences->changed || (preferences->keeper && preferences->keeper())) return;
    try {
        std::filesystem::create_directories(preferences->file.parent_path());
        WriteFile(preferences->file, JsonText(preferences->values, true));
        // Reached only after the write went through, so a failed one is tried again at the next
        // Save.
        preferences->changed = false;
    } catch (const std::exception& error) {
        Log::Error("The preferences could not be written: {}", error.what());
    }
}

}  // namespace keepfront
