/*
 * Loads the texts of a language and looks them up by id and control style. Lookups read two caches
 * and not the lists, so RebuildCache must run after the lists are filled or changed; Localization
 * does so whenever it takes a language into use. Both getters go through Find and answer with a
 * visible marker when there is no id or no match.
 */
#include "dormant/localization/LanguageData.h"

#include "dormant/data/ManagedDataHandler.h"
#include "dormant/localization/Localization.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"

namespace keepfront {

std::unique_ptr<LanguageData> LanguageData::LoadAsset(const std::string& path) {
    auto text = ReadFile(Folders::Content() / (path + ".json"));
    if (!text) return nullptr;
    auto made = std::make_unique<LanguageData>();
    ReadText(*text, *made, path);
    return made;
}

static bool IsNoId(const std::string& id) { return id.empty() || id == "NONE"; }

std::string LanguageData::GetString(const std::string& id) const {
    if (IsNoId(id)) return NO_ID;
    const IInputMapper* mapper = Localization::InputMapper();
    // Without a mapper the style is -1, so only texts whose inputType is -1 match.
    if (const std::string* text = Find(id, mapper ? mapper->DefaultValue() : -1)) return *text;
    Log::Warning("Could not find text for loc Id : {}", id);
    return LOC_INVALID;
}

std::string LanguageData::GetStringWithControlType(const std::string& id) const {
    if (IsNoId(id)) return NO_ID;
    const IInputMapper* mapper = Localization::InputMapper();
    const std::string* text = mapper ? Find(id, mapper->CurrentValue()) : nullptr;
    return text ? *text : LOC_INVALID;
}

// The search goes on by style: an id that the game's strings have only for another style can still
// be found among the built-in ones. The pointer leads into a cache and holds until the next
// RebuildCache.
const std::string* LanguageData::Find(const std::string& id, int32_t style) const {
    for (const Cache* cache : {&cachedStrings, &cachedBuiltInStrings}) {
        auto styles = cache->find(id);
        if (styles == cache->end()) continue;
        if (auto text = styles->second.find(style); text != styles->second.end()) return &text->second;
    }
    return nullptr;
}

// A text for any style counts here, so GetString may still find none for an id that exists.
bool LanguageData::DoesTextExist(const std::string& id) const {
    return cachedBuiltInStrings.contains(id) || cachedStrings.contains(id);
}

bool LanguageData::IsEmpty() const {
    auto isEmpty = [](const LocalizationValue& one) { return one.stringValue.empty(); };
    return std::ranges::all_of(strings, isEmpty) && std::ranges::all_of(builtInStrings, isEmpty);
}

bool LanguageData::RequiresDeferredServerLoading() const {
    return ManagedDataHandler::RequiresDefferedServerLoading(*this);
}

void LanguageData::Sort() {
    for (auto* list : {&strings, &builtInStrings})
        std::ranges::stable_sort(*list, {}, &LocalizationValue::locID);
}

void LanguageData::RebuildCache() {
    auto collect = [](const std::vector<LocalizationValue>& from, Cache& cache) {
        cache.clear();
        for (const LocalizationValue& one : from) {
            // try_emplace keeps the first of several entries with the same id and style; as Sort
            // is stable, sorting doesn't change which one that is.
            if (!one.locID.empty()) cache[one.locID].try_emplace(one.inputType, one.stringValue);
        }
    };
    collect(strings, cachedStrings);
    collect(builtInStrings, cachedBuiltInStrings);
}

}  // namespace keepfront
