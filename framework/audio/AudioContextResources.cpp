/*
 * Reads the sound contexts from content and checks them against everything they refer to. Load
 * parses the JSON, ReadJson flattens the sounds of a context into pairs of id and template path,
 * and Find looks a context up by name. CheckSounds goes through the same Load, then compares the
 * result with the recipes, the templates and the names in the code, gathering the mistakes in one
 * list instead of stopping at the first.
 */
#include "framework/audio/AudioContextResources.h"

#include "engine/audio/AudioClip.h"
#include "engine/core/Files.h"
#include "engine/scene/Template.h"

namespace keepfront {

static const char* const file = "AudioResources.json";

void ReadJson(const JsonReader& from, AudioPathList& list) {
    list.clear();
    for (size_t i = 0; i < from.Members(); i++) {
        std::vector<std::string> ids;
        Read(from[i], ids);
        // Turns the file's grouping round: "sounds/Shot" with two ids becomes two entries, both
        // with the path "sounds/Shot".
        for (std::string& id : ids) list.push_back({std::move(id), std::string(from.Name(i))});
    }
}

AudioContextResources AudioContextResources::Load(std::vector<std::string>* mistakes) {
    AudioContextResources all;
    const std::optional<std::string> text = ReadFile(Folders::Content() / "sounds" / file);
    // A file that cannot be read counts as an empty JSON object.
    const JsonDocument document(text.value_or("{}"), file);
    const JsonReader::Options options{.file = file, .mistakes = mistakes, .strict = true};
    Read(JsonReader(*document, options), all);
    return all;
}

const AudioContextKeyValue* AudioContextResources::Find(std::string_view name) const {
    const auto found = std::ranges::find(contexts, name, &AudioContextKeyValue::name);
    // Points into contexts, so it is valid only while that vector stays unchanged; AudioManager
    // holds on to such pointers.
    return found == contexts.end() ? nullptr : &*found;
}

std::vector<std::string> CheckSounds() {
    std::vector<std::string> mistakes = AudioClip::Check();
    const std::vector<std::string> recipes = AudioClip::Names();
    const AudioContextResources all = AudioContextResources::Load(&mistakes);
    std::set<std::string, std::less<>> listed, templates;
    const auto mistake = [&](std::string_view where, std::string_view text) {
        mistakes.push_back(fmt::format("sounds/{}: {}: {}", file, where, text));
    };
    for (const AudioContextKeyValue& context : all.contexts) {
        for (const auto& [id, path] : context.PathList) {
            // The set spans all contexts, so an id that stands in two different ones is reported
            // too.
            if (!listed.insert(id).second) mistake(id, "listed twice");
            if (!std::ranges::count(recipes, id)) mistake(id, "there is no recipe");
            // Sounds share templates: a path is checked only where it first appears.
            if (!templates.insert(path).second) continue;
            if (const Template* one = Template::Load(path)) {
                std::ranges::move(one->Check(), std::back_inserter(mistakes));
            } else {
                mistake(path, "there is no such template");
            }
        }
    }
    for (const auto& item : EnumItems<AudioContextID>()) {
        if (!all.Find(item.name)) mistake(item.name, "missing");
    }
    // All music, and what the code names. Other sounds may be there only for those that are like them.
    std::set<std::string> wanted;
    for (const auto& music : WrittenFiles(Folders::Content() / "sounds/music")) wanted.insert(music.stem());
    for (const auto& item : EnumItems<AudioID>()) {
        if (item.value != AudioID::None) wanted.emplace(item.name);
    }
    for (const std::string& id : wanted) {
        if (!listed.contains(id)) mistake(id, "no context lists it");
    }
    return mistakes;
}

}  // namespace keepfront
