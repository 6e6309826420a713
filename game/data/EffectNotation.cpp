/*
 * Turns an effect written in one line into the fields of a GameEffectData. EffectLine cuts the
 * text into words; EffectReader looks them up in the vocabulary, puts their arguments into the
 * piece of JSON found there and reads that piece into the one effect. The order is fixed: deed,
 * amount, target, then conditions and events, so a later piece can overwrite what an earlier one
 * has set. A word that is not understood is reported, and the reading goes on with the next.
 */
#include "game/data/EffectNotation.h"

#include "engine/core/Files.h"
#include "engine/core/ProcessState.h"
#include "game/data/effects/EffectLine.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/fighters/CharacterData.h"

#include <nlohmann/json.hpp>

namespace keepfront {

// Holds the tables "effects", "targets" and "conditions", which lead from a word to its piece.
// Without the file it is an empty object, so that each lookup gives null.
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

// How many arguments a meaning has room for.
static size_t Places(const Json& meaning) {
    // The highest digit behind a $ counts, through nested lists and objects: ["$1", {"x": "$2"}]
    // has 2 places. Of each string only the first $ is looked at, and one digit behind it.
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
        // Apply has compared the number of arguments with Places before, so the index stays within
        // them.
        std::string argument(arguments[static_cast<size_t>(text[mark + 1] - '1')]);
        // Only a text that is nothing but the mark can become a number: "$1" with 3 gives the
        // number 3, "wave$1" with 3 gives the text "wave3".
        auto number = text.size() == 2 ? ReadNumber(argument) : std::nullopt;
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
        // The pieces come from the vocabulary, so a mistake within one has to name the entry that
        // used the word.
        options.file += ": " + from.Place();
    }

    void Read(const std::string& text) {
        EffectLine line(text);
        if (line.words.empty()) return from.Mistake("expected an effect such as \"all: dmg+5%\"");
        const EffectWord& what = line.words[0];
        Apply("effects", what);
        // Comes after Apply, since a number in the line replaces that of the piece, and
        // DemandAmount judges by what the piece has set.
        what.amount ? SetAmount(what) : DemandAmount(what);
        if (!line.whom.empty()) ApplyTarget(line.whom);
        for (size_t i = 1; i < line.words.size(); i++) {
            const EffectWord& word = line.words[i];
            word.name.starts_with('@') ? ApplyEvent(word) : Apply("conditions", word);
        }
        // EffectTexts parses this again to tell the player what the effect does.
        effect.notation = text;
    }

private:
    const JsonReader& from;
    GameEffectData& effect;
    JsonReader::Options options;

    void Apply(const char* table, const EffectWord& word) {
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

    void SetAmount(const EffectWord& word) {
        // Keeps the first entry that the piece may have brought, drops further ones, and makes one
        // where there is none.
        effect.mathEffects.resize(1);
        MathEffectData& math = effect.mathEffects[0];
        math.modificationType = word.isPercentage ? ModificationType::percentage : ModificationType::raw;
        math.value = static_cast<float>(*word.amount);
    }

    // What no section tells, and nobody switches on, is told by a number.
    void DemandAmount(const EffectWord& word) {
        using enum GameEffectType;
        const GameEffectType type = effect.gameEffectType;
        const bool isSwitch =
            type == Destroy || type == PinnedTrigger || type == Reborn || type == TriggerNestZonePlacement;
        const bool isTold = !effect.weaponEffects.empty() || !effect.characterEffects.empty() ||
                            !effect.buildingEffects.empty() || !effect.blueprintEffects.empty() ||
                            !effect.doctrineEffects.empty() || !effect.externalGameEffects.empty() ||
                            !effect.specialRewardEffects.empty() ||
                            (effect.IsMathEffect() && effect.MathEffect()->value != 0);
        // An unknown word has already been reported by Apply and is not reported a second time.
        if (!isSwitch && !isTold && vocabulary->Find("effects", word.name))
            from.Mistake(fmt::format("'{}' wants a number", word.name));
    }

    void ApplyTarget(std::string_view name) {
        const std::string id(name);
        if (const Json* meaning = vocabulary->Find("targets", id)) return Merge(*meaning);
        // What the table does not know is taken for an id and fills $1 of the entry "character" or
        // "building". An id that no character has counts as a building.
        EffectWord word(name);
        word.arguments = {name};
        word.name = Database::Find<CharacterData>(id) ? "character" : "building";
        Apply("targets", word);
    }

    void ApplyEvent(const EffectWord& word) {
        // @RoundBegin/3 gives 3 and @RoundBegin gives 1. A number that cannot be read comes as 0
        // and is reported below.
        effect.eventCountTrigger = word.every.value_or(1);
        if (effect.eventCountTrigger < 1) from.Mistake(fmt::format("'{}' counts to nothing", word.name));
        if (const Json* meaning = vocabulary->Find("conditions", word.name)) return Merge(*meaning);
        // An event needs no entry of its own: @RoundBegin sets gameplayEventTarget to RoundBegin.
        Merge({{"gameplayEventTarget", word.name.substr(1)}});
    }
};

void ReadEffectNotation(const JsonReader& from, GameEffectData& effect) {
    // EffectLine keeps views into this string, so it has to live until the reading is done.
    std::string text;
    from.Read(text);
    EffectReader(from, effect).Read(text);
}

}  // namespace keepfront
