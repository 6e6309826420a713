/*
 * Finds the player's texts by key and fills values into them. A language's JSON file is flattened
 * into a table when first asked for, and texts with a maker are made on demand and kept by
 * language. Find draws on both, with English behind them. Formatted scans a text with Filled and
 * picks plural forms through FormFor, which reads the same current language from the shared state.
 */
#include "engine/core/Texts.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"

#include <cmath>
#include <nlohmann/json.hpp>

namespace keepfront {

using Table = std::unordered_map<std::string, std::string>;

static constexpr const char* English = "en";

struct TextState {
    std::string language = English;
    std::map<std::string, Table> tables;  // by language, read when first asked for
    std::unordered_map<std::string, std::function<std::string()>> makers;
    std::map<std::string, Table> made;  // by language
    Event<> onLanguageChange;
};
static ProcessState<TextState> state;

static std::filesystem::path Folder() { return Folders::Content() / "texts"; }

// With what stands between <aside> and </aside>, or without it and the space before.
static std::string Told(std::string text, bool isPlain) {
    constexpr std::string_view Begin = "<aside>", End = "</aside>";
    for (size_t from; (from = text.find(Begin)) != text.npos;) {
        // Without an end mark the aside runs to the end of the text, and replace cuts its count to
        // what is there.
        size_t to = std::min(text.find(End, from), text.size());
        std::string aside = text.substr(from + Begin.size(), to - from - Begin.size());
        // An aside that opens the text keeps its words even in plain and loses just its marks.
        if (isPlain && from > 0) {
            aside.clear();
            if (text[from - 1] == ' ') from--;
        }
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
            // In plain, a text called aside is stored empty rather than left out, so that Find
            // stops at it and doesn't go on to English.
            texts[key] = isPlain && name == "aside" ? "" : Told(value.get<std::string>(), isPlain);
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
    auto other = table.find("plain");
    // The link is followed once. In the other file isPlain is set, so a "plain" there is an
    // ordinary entry, and two files that name each other can't loop.
    if (other != table.end() && !isPlain) return ReadTable(*other, true, texts);
    Collect(table, {}, isPlain, texts);
}

const Table& Texts::All(const std::string& language) {
    auto [found, isNew] = state->tables.try_emplace(language);
    // The empty table goes in before the reading, so a missing file, or one whose reading throws,
    // is tried just once. Map nodes don't move, which keeps returned references good while other
    // languages are added.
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
    for (auto& file : WrittenFiles(Folder())) codes.push_back(file.stem());
    return codes;
}

void Texts::Make(const std::string& key, std::function<std::string()> maker) {
    state->makers[key] = std::move(maker);
}

void Texts::MakeAgain() {
    // Other languages are dropped and made anew when asked for. The current one is overwritten in
    // place, so references to its texts stay good.
    std::erase_if(state->made, [](const auto& one) { return one.first != state->language; });
    std::vector<std::string> keys;
    // The keys are copied first, because a maker may call Find, which can add to this very table
    // and upset a loop over it.
    for (auto& [key, _] : state->made[state->language]) keys.push_back(key);
    for (const std::string& key : keys) {
        std::string text = state->makers.at(key)();  // it may ask for others
        state->made[state->language][key] = std::move(text);
    }
}

bool Texts::CanMake(const std::string& key) { return state->makers.contains(key); }
bool Texts::Has(const std::string& key) { return All(English).contains(key) || CanMake(key); }

const std::string& Texts::Find(const std::string& key) {
    const Table& own = All(state->language);
    if (auto found = own.find(key); found != own.end()) return found->second;
    if (auto maker = state->makers.find(key); maker != state->makers.end()) {
        Table& made = state->made[state->language];
        if (auto found = made.find(key); found != made.end()) return found->second;
        // The text is stored once its maker has returned, so a maker must not ask for its own key:
        // it would call itself without end.
        std::string text = maker->second();
        return made[key] = std::move(text);
    }
    const Table& english = All(English);
    auto found = english.find(key);
    // For an unknown key the reference is to the caller's own argument and lasts no longer than
    // that.
    return found == english.end() ? key : found->second;
}

// -- filling in ------------------------------------------------------------------------

std::string Filled(std::string_view text, const Filler& filler) {
    std::string result;
    while (!text.empty()) {
        size_t open = text.find('{'), close = text.find('}', open == text.npos ? 0 : open);
        result += text.substr(0, open);
        if (open == text.npos) break;
        if (close == text.npos) return result.append(text.substr(open));
        std::string_view inner = text.substr(open + 1, close - open - 1);
        size_t colon = inner.find(':');
        result += filler(inner.substr(0, colon), colon == inner.npos ? "" : inner.substr(colon + 1));
        text.remove_prefix(close + 1);
    }
    return result;
}

std::string Form(std::string_view forms, size_t index) {
    size_t end = forms.find('|');
    for (; index > 0 && end != forms.npos; index--) {
        forms.remove_prefix(end + 1);
        end = forms.find('|');
    }
    return std::string(forms.substr(0, end));
}

static size_t SlavicForm(double number, bool isPolish) {
    // Fractions take the second form. Of whole numbers, Polish gives the first to 1 alone, Russian
    // also to 21 but not to 11. In both, 22 takes the second and 12 the third.
    if (number != std::floor(number)) return 1;
    const auto whole = static_cast<int64_t>(number);
    const int64_t last = whole % 10, lastTwo = whole % 100;
    if (isPolish ? whole == 1 : last == 1 && lastTwo != 11) return 0;
    return last >= 2 && last <= 4 && (lastTwo < 12 || lastTwo > 14) ? 1 : 2;
}

// A number that is followed by something, such as a percent sign, counts nothing.
std::string FormFor(std::string_view number, std::string_view forms) {
    constexpr std::string_view Minus = "\u2212";
    std::string digits(number.starts_with(Minus) ? number.substr(Minus.size()) : number);
    std::ranges::replace(digits, ',', '.');
    const auto read = ReadNumber(digits);
    // No text holds as many forms as this index asks for, so Form stops at the last one.
    if (!read) return Form(forms, forms.size());
    const double value = std::abs(*read);
    std::string language = state->language.substr(0, 2);
    std::ranges::transform(language, language.begin(), [](unsigned char one) { return std::tolower(one); });
    if (language == "pl" || language == "ru") return Form(forms, SlavicForm(value, language == "pl"));
    // In French and Portuguese 0 and 1.5 take the first form as well; in the other languages that
    // get here just 1 does.
    const bool isOne = language == "fr" || language == "pt" ? value < 2 : value == 1;
    return Form(forms, isOne ? 0 : 1);
}

std::string Formatted(std::string_view text, const std::vector<std::string>& values) {
    return Filled(text, [&](std::string_view name, std::string_view forms) {
        // Ten stands for a name that isn't a single digit. It is written back in braces, while a
        // digit without a value leaves nothing.
        const size_t number = name.size() == 1 && name[0] >= '0' && name[0] <= '9' ? name[0] - '0' : 10;
        if (number > 9) return fmt::format("{{{}}}", name);
        if (number >= values.size()) return std::string();
        return forms.empty() ? values[number] : FormFor(values[number], forms);
    });
}

void ReadJson(const JsonReader& from, LocalizedString& text) { from.Read(text.key); }
void WriteJson(const LocalizedString& text, Json& to) { WriteValue(std::string_view(text.key), to); }

}  // namespace keepfront
