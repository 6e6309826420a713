#include "engine/core/Texts.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"

#include <nlohmann/json.hpp>

namespace keepfront {

using Table = std::unordered_map<std::string, std::string>;

static constexpr const char* English = "en";

struct TextState {
    std::string language = English;
    std::map<std::string, Table> tables;  // by language, read when first asked for
    Event<> onLanguageChange;
};
static ProcessState<TextState> state;

static std::filesystem::path Folder() { return Folders::Content() / "texts"; }

// With what stands between <aside> and </aside>, or without it and the space before.
static std::string Told(std::string text, bool isPlain) {
    constexpr std::string_view Begin = "<aside>", End = "</aside>";
    for (size_t from; (from = text.find(Begin)) != text.npos;) {
        size_t to = std::min(text.find(End, from), text.size());
        std::string aside = text.substr(from + Begin.size(), to - from - Begin.size());
        if (isPlain && from > 0) from--, aside.clear();
        text.replace(from, to + End.size() - from, aside);
    }
    return text;
}

static void Collect(const Json& table, const std::string& way, bool isPlain, Table& texts) {
    for (auto& [name, value] : table.items()) {
        std::string key = way.empty() ? name : way + "." + name;
        if (value.is_object()) {
            Collect(value, key, isPlain, texts);
        } else if (value.is_string()) {
            texts[key] = Told(value.get<std::string>(), isPlain);
        } else {
            Log::Error("texts: {}: expected a text", key);
        }
    }
}

static void ReadTable(const std::string& language, bool isPlain, Table& texts) {
    std::filesystem::path file = Folder() / (language + ".json");
    auto text = ReadFile(file);
    if (!text) return;
    const Json table = ParseJson(*text, file.string());
    if (auto other = table.find("plain"); other != table.end()) return ReadTable(*other, true, texts);
    Collect(table, {}, isPlain, texts);
}

const Table& Texts::All(const std::string& language) {
    auto [found, isNew] = state->tables.try_emplace(language);
    if (isNew) {
        try {
            ReadTable(language, false, found->second);
        } catch (const std::exception& error) {
            Log::Error("{}", error.what());
        }
    }
    return found->second;
}

const std::string& Texts::Language() { return state->language; }
Event<>& Texts::OnLanguageChange() { return state->onLanguageChange; }

void Texts::SetLanguage(const std::string& code) {
    if (code == state->language) return;
    state->language = code;
    state->onLanguageChange();
}

std::vector<std::string> Texts::Languages() {
    std::vector<std::string> codes;
    std::error_code none;
    for (auto& file : std::filesystem::directory_iterator(Folder(), none)) {
        if (file.path().extension() == ".json") codes.push_back(file.path().stem().string());
    }
    std::ranges::sort(codes);
    return codes;
}

const std::string& Texts::Find(const std::string& key) {
    for (const std::string& language : {state->language, std::string(English)}) {
        const Table& table = All(language);
        if (auto found = table.find(key); found != table.end()) return found->second;
    }
    return key;
}

std::string Formatted(std::string_view text, const std::vector<std::string>& values) {
    std::string result;
    for (size_t i = 0; i < text.size(); i++) {
        size_t number = i + 2 < text.size() && text[i] == '{' && text[i + 2] == '}' ? text[i + 1] - '0' : 10;
        if (number > 9) {
            result += text[i];
        } else {
            if (number < values.size()) result += values[number];
            i += 2;
        }
    }
    return result;
}

void ReadJson(const JsonReader& from, LocalizedString& text) { from.Read(text.key); }
void WriteJson(const LocalizedString& text, Json& to) { WriteValue(std::string_view(text.key), to); }

}  // namespace keepfront
