/*
 * Reads the designers' sound notes from a JSON file in the content folder and arranges them by
 * clip name. A missing file gives nothing.
 */
#include "dormant/data/SoundParametersDatabase.h"

#include "engine/core/Files.h"

namespace keepfront {

std::unique_ptr<SoundParametersDatabase> SoundParametersDatabase::LoadAsset(const std::string& path) {
    const std::string file = path + ".json";
    const std::optional<std::string> text = ReadFile(Folders::Content() / file);
    if (!text) return nullptr;
    auto database = std::make_unique<SoundParametersDatabase>();
    ReadText(*text, *database, file);
    return database;
}

std::map<std::string, SoundDatabaseEntry> SoundParametersDatabase::GetSoundEntries() const {
    std::map<std::string, SoundDatabaseEntry> entries;
    for (const SoundDatabaseEntry& one : soundEntries) {
        // Entries without a clip have no name to go by and are skipped. try_emplace leaves an
        // existing key alone, so the first entry stays.
        if (one.sound) entries.try_emplace(one.sound->name, one);
    }
    return entries;
}

}  // namespace keepfront
