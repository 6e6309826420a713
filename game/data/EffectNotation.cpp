#include "game/data/EffectNotation.h"

#include "engine/core/Files.h"
#include "engine/core/ProcessState.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/fighters/CharacterData.h"

#include <charconv>
#include <nlohmann/json.hpp>

namespace keepfront {

struct Vocabulary {
    Json words = ParseJson(ReadFile(Folders::Content() / "effects.json").value_or("{}"), "effects.json");

    const Json* Find(const char* table, const std::string& word) const {
        auto found = words.find(table);
        if (found == words.end()) return nullptr;
        auto meaning = found->find(word);
        return meaning == found->end() ? nullptr : &*meaning;
    }
};
static ProcessState<Vocabulary> vocabulary;

static std::string_view Trim(std::string_view text) {
    while (text.starts_with(' ')) text.remove_prefix(1);
    while (text.ends_with(' ')) text.remove_suffix(1);
    return text;
}

// Splits where no bracket is open.
static std::vector<std::string_view> Split(std::string_view text, char at) {
    std::vector<std::string_view> parts;
    int open = 0;
    size_t begin = 0;
    for (size_t i = 0; i <= text.size(); i++) {
        if (i < text.size() && text[i] == '(') open++;
        if (i < text.size() && text[i] == ')') open--;
        if (i < text.size() && (text[i] != at || open > 0)) continue;
        if (auto part = Trim(text.substr(begin, i - begin)); !part.empty()) parts.push_back(part);
        begin = i + 1;
    }
    return parts;
}

static std::optional<double> Number(std::string_view text) {
    if (text.starts_with('+')) text.remove_prefix(1);
    double number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (text.empty() || error != std::errc() || end != text.data() + text.size()) return {};
    return number;
}

// dmg+20%, supply/r+5, @RoundBegin/3, send(F2V_Tank, 1), per beside(CB01)
struct Word {
    std::string name;  // "send()" when something stands in brackets
    std::vector<std::string_view> arguments;
    std::optional<double> amount;
    bool isPercentage = false;

    explicit Word(std::string_view text) {
        if (size_t sign = text.find_last_of("+-"); sign != text.npos && text.find(')', sign) == text.npos) {
            std::string_view number = text.substr(sign);
            if (number.ends_with('%')) {
                isPercentage = true;
                number.remove_suffix(1);
            }
            amount = Number(number);
            if (amount) text = text.substr(0, sign);
        }
        if (size_t bracket = text.find('('); bracket != text.npos && text.ends_with(')')) {
            arguments = Split(text.substr(bracket + 1, text.size() - bracket - 2), ',');
            text = text.substr(0, bracket);
        }
        name = text;
        if (!arguments.empty()) name += "()";
    }
};

// How many arguments a meaning has room for.
static size_t Places(const Json& meaning) {
    size_t places = 0;
    if (meaning.is_string()) {
        const auto& text = meaning.get_ref<const std::string&>();
        if (size_t mark = text.find('$'); mark != text.npos)
            places = static_cast<size_t>(text[mark + 1] - '0');
    } else if (meaning.is_structured()) {
        for (const Json& part : meaning) places = std::max(places, Places(part));
    }
    return places;
}

// A meaning with its arguments in the places of $1, $2 …
static Json Fill(const Json& meaning, const std::vector<std::string_view>& arguments) {
    Json filled = meaning;
    if (meaning.is_string()) {
        const auto& text = meaning.get_ref<const std::string&>();
        size_t mark = text.find('$');
        if (mark == text.npos) return filled;
        std::string argument(arguments[static_cast<size_t>(text[mark + 1] - '1')]);
        auto number = text.size() == 2 ? Number(argument) : std::nullopt;
        return number ? Json(*number) : Json(text.substr(0, mark) + argument + text.substr(mark + 2));
    }
    if (meaning.is_structured()) {
        for (Json& part : filled) part = Fill(part, arguments);
    }
    return filled;
}

class EffectReader {
public:
    EffectReader(const JsonReader& from, GameEffectData& effect)
        : from(from), effect(effect), options(from.options) {
        options.file += ": " + from.Place();
    }

    void Read(std::string_view text) {
        std::vector<std::string_view> sides = Split(text, ':');
        std::vector<std::string_view> words = Split(sides.empty() ? "" : sides.back(), ' ');
        if (words.empty() || sides.size() > 2)
            return from.Mistake("expected an effect such as \"all: dmg+5%\"");

        Word what(words[0]);
        Apply("effects", what);
        if (what.amount) SetAmount(what);
        if (sides.size() == 2) ApplyTarget(sides[0]);
        for (size_t i = 1; i < words.size(); i++) {
            std::string word(words[i]);
            if (word == "per" && i + 1 < words.size()) word += " " + std::string(words[++i]);
            word.starts_with('@') ? ApplyEvent(word) : Apply("conditions", Word(word));
        }
    }

private:
    const JsonReader& from;
    GameEffectData& effect;
    JsonReader::Options options;

    void Apply(const char* table, const Word& word) {
        const Json* meaning = vocabulary->Find(table, word.name);
        if (!meaning) return from.Mistake(fmt::format("'{}' is none of the {}", word.name, table));
        if (word.arguments.empty()) return Merge(*meaning);
        if (size_t count = Places(*meaning); count != word.arguments.size())
            return from.Mistake(
                fmt::format("'{}' takes {} argument{}", word.name, count, count == 1 ? "" : "s"));
        Merge(Fill(*meaning, word.arguments));
    }

    void Merge(const Json& piece) {
        ReadFields(JsonReader(piece, options), FieldsOf<GameEffectData>(), &effect);
    }

    void SetAmount(const Word& word) {
        effect.mathEffects.resize(1);
        MathEffectData& math = effect.mathEffects[0];
        math.modificationType = word.isPercentage ? ModificationType::percentage : ModificationType::raw;
        math.value = static_cast<float>(*word.amount);
    }

    void ApplyTarget(std::string_view name) {
        const std::string id(name);
        if (const Json* meaning = vocabulary->Find("targets", id)) return Merge(*meaning);
        Word word(name);
        word.arguments = {name};
        word.name = Database::Find<CharacterData>(id) ? "character" : "building";
        Apply("targets", word);
    }

    void ApplyEvent(std::string_view word) {
        size_t slash = word.find('/');
        if (slash != word.npos) {
            effect.eventCountTrigger = static_cast<int32_t>(Number(word.substr(slash + 1)).value_or(0));
            if (effect.eventCountTrigger < 1) from.Mistake(fmt::format("'{}' counts to nothing", word));
            word = word.substr(0, slash);
        }
        if (const Json* meaning = vocabulary->Find("conditions", std::string(word))) return Merge(*meaning);
        Merge({{"gameplayEventTarget", word.substr(1)}});
    }
};

void ReadEffectNotation(const JsonReader& from, GameEffectData& effect) {
    std::string text;
    from.Read(text);
    EffectReader(from, effect).Read(text);
}

}  // namespace keepfront
