/*
 * Makes titles and descriptions for the player from the notation of effects. SpokenEffect parses
 * one effect and works out its figures, Clause puts it into words from the text tables, Clauses
 * joins neighbours that do the same, and SentencesOf and Name string the result together. The Make
 * methods give Texts a function under a key. For effects they ask CanTell or CanName first,
 * because the wording relies on a parsed line and on texts that exist.
 */
#include "game/data/effects/EffectTexts.h"

#include "framework/util/FormatNumber.h"
#include "game/data/effects/EffectLine.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/fighters/ShotFigures.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunningGame.h"

#include <cmath>

namespace keepfront {

// True where the effect filters or scales by elevation, or scales by distance. WhomKey then passes
// over the wording made for one target and one deed.
bool IsOfPlace(const GameEffectData& effect) {
    return std::ranges::any_of(effect.includeFilters,
                               [](const GameEffectFilters& filter) {
                                   return filter.filterType == GameEffectFilterType::Elevation;
                               }) ||
           std::ranges::any_of(effect.scaleEffects, [](const ScaleEffectData& scale) {
               return scale.scaleType == ScaleType::ByElevation || scale.distanceType != DistanceType::None;
           });
}

static std::string Key(const char* table, const std::string& word) {
    return std::string("Effects.") + table + "." + word;
}

// -- numbers ---------------------------------------------------------------------------

// By how much more arrives, in percent of what arrived before.
static double Gain(double points, float before) { return std::round(100 * points / (100 + before)); }

// Of this run: each battlefront adds to it.
static float Income(CurrencyType type, double amount) {
    return GlobalSettingsData::Instance().generalSettings.GetProductionByDistincPath(
        type, static_cast<float>(amount), {});
}

// What designers write is what the rules add up. The player reads what comes of it.
static double TrueAmount(GameEffectType type, double amount) {
    const EntitiesSettingsData& rules = GlobalSettingsData::Instance().entitiesSettings;
    switch (type) {
        case GameEffectType::AirModifier:
            return Gain(amount, rules.airModifier);
        case GameEffectType::AntiAirModifier:
            return Gain(amount, rules.antiAirModifier);
        case GameEffectType::AntiShieldModifier:
            return Gain(amount, rules.antiShieldModifier);
        case GameEffectType::AntiAir:
            // Without a number it is how many times as much arrives: with an antiAirModifier of 50
            // and an airModifier of -50 that is 150 / 50 = 3.
            return amount == 0 ? (100 + rules.antiAirModifier) / (100 + rules.airModifier) : amount;
        case GameEffectType::PinnedTrigger:
            // The sign is turned in both cases. Written drops it, but Clause chooses words by it,
            // so it still matters.
            return amount == 0 ? -rules.pinnedSpeedModifier : -amount;
        case GameEffectType::SupplyProduction:
            return Income(CurrencyType::Supply, amount);
        case GameEffectType::ReconnaissanceProduction:
            return Income(CurrencyType::Reconnaissance, amount);
        case GameEffectType::BundleSupplyGainModifier:
        case GameEffectType::BundleReconnaissanceGainModifier:
            // Here the rules hold a share: 0.2 is told as 20.
            return 100 * amount;
        default:
            return amount;
    }
}

static std::string Written(double value) {
    // Leaves out the sign. Sentences show it by their choice of words, and Clause::Name puts it in
    // front itself.
    return FormatNumber::FormatShort(std::abs(value), Culture::Of(Texts::Language()));
}

// Where there is no run, as it has it from the start.
static float ArmorOfHeadquarters(const GameEffectData& without) {
    // An answer of 0 or less counts as no run. Then the first Armor effect in the default upgrade
    // of HQ01 is taken, and 0 if it has none.
    if (const float now = RunningGame::Get().hqArmorWithout(without); now > 0) return now;
    for (auto& effect : BuildingData::ResourceLoadHQ("HQ01").defaultUpgrade.effects) {
        if (effect->gameEffectType == GameEffectType::Armor) return effect->MathEffect()->value;
    }
    return 0;
}

// Nobody offers more than the strongest armour: who reads of it then has it already.
static float LossSaved(float more, const GameEffectData& effect) {
    const EntitiesSettingsData& rules = GlobalSettingsData::Instance().entitiesSettings;
    const float armor = ArmorOfHeadquarters(effect);
    // At or above the strongest armour the sum is made as if this effect were the last step
    // towards it: with a strongest of 80 and 10 more, it goes from 70 to 80.
    return rules.LossSavedBy(more, armor < rules.strongestArmor ? armor : rules.strongestArmor - more);
}

// -- one effect ------------------------------------------------------------------------

// One that is handed on to others speaks for itself.
struct SpokenEffect {
    // Points to the effect, and line holds views into its notation, so the effect must outlive
    // this object.
    const GameEffectData* data;
    EffectLine line;
    std::string whom;      // the key of who does it; none: whoever has the effect
    std::string handedTo;  // "beside", "beside2"
    // One figure from the notation, or 0 where none is written. Clauses may put several others in
    // its place.
    std::vector<double> amounts;
    // Set by Clauses for a text that describes the effect before the player has it; Sum reckons
    // differently then.
    bool isOffered = false;

    explicit SpokenEffect(const GameEffectData& effect) : data(&effect), line(effect.notation) {
        if (line.words.empty()) return;
        amounts = {What().amount.value_or(0)};
        // A copy, because the assignment below replaces line while the word is still needed.
        const std::string word = What().name;
        const bool isHandedOn = word == "active()" || word == "beside()" || word == "beside2()";
        // Only a plain hand-over of exactly one effect is seen through. With a target of its own,
        // or several effects inside, it is told under its own word.
        if (!isHandedOn || !line.whom.empty() || effect.externalGameEffects.size() != 1) {
            whom = WhomKey();
            return;
        }
        *this = SpokenEffect(*effect.externalGameEffects[0]);
        // Under "active()" the inner effect keeps its own whom; under the other two, the
        // neighbours take its place.
        if (word == "active()") return;
        // Cuts off the brackets: "beside2()" becomes "beside2".
        handedTo = word.substr(0, word.size() - 2);
        whom = Key("whom", handedTo);
    }

    const EffectWord& What() const { return line.words[0]; }
    bool IsWeapon() const { return What().name == "weapon()"; }
    bool IsPlain() const { return line.words.size() == 1; }  // says nothing of when and how often
    double Amount() const {
        double sum = 0;
        // Each amount is converted before it is added, since the rounding in Gain makes the sum of
        // the results differ from the result of the sum.
        for (double amount : amounts) sum += TrueAmount(data->gameEffectType, amount);
        return sum;
    }

    std::string Number() const {
        std::string number = Written(Amount());
        return What().isPercentage ? Formatted(Texts::Find("Effects.percent"), {number}) : number;
    }

    // In a run, what it means for the headquarters now.
    std::string Sum() const {
        static const GameEffectData none;
        // An effect that the player has already names itself as the one to leave out of the
        // armour, so that its own share is not counted twice. An offered one passes an empty
        // effect instead.
        if (data->gameEffectType == GameEffectType::Armor && data->gameEffectTarget == GameEffectTarget::HQ)
            return Written(std::round(LossSaved(static_cast<float>(Amount()), isOffered ? none : *data)));
        const bool isHealth = What().isPercentage && data->gameEffectType == GameEffectType::HpBonus &&
                              data->gameEffectTarget == GameEffectTarget::HQ;
        // With 2000 health and 15 percent this tells 300. Where it comes to 0, the percentage
        // itself is told.
        const double health = isHealth ? RunningGame::Get().hqHealth() * Amount() / 100 : 0;
        return health == 0 ? Number() : Written(std::round(health));
    }

    // All but whom it reaches.
    std::string Deed() const {
        // Clauses compares these texts as they stand, blanks included: "CB01: dmg+5%" and "CB02:
        // dmg+5%" match, "CB02:dmg+5%" does not.
        return line.whom.empty() ? data->notation : data->notation.substr(data->notation.find(':') + 1);
    }

private:
    // What depends on a tower's place reaches no troops.
    std::string WhomKey() const {
        const std::string id(line.whom), word = What().name;
        // Without a target, some deeds still name somebody through a text of their own. An empty
        // key means that nobody is named.
        if (id.empty()) return Texts::Has(Key("whom", word)) ? Key("whom", word) : "";
        // The most special text wins: first target and deed together, then the target alone, then
        // the plural of the character or building, such as "Buildings.CB01.plural".
        if (std::string own = Key("whom", id + ": " + word); !IsOfPlace(*data) && Texts::Has(own)) return own;
        if (std::string all = Key("whom", id); Texts::Has(all)) return all;
        return (Database::Find<CharacterData>(id) ? "Characters." : "Buildings.") + id + ".plural";
    }
};

static std::string WhenKey(const EffectWord& word) {
    // Gives "@RoundBegin/" for each third round and "@RoundBegin" for every one, so that the two
    // can be worded differently. The count itself is filled in by Around.
    return word.name + (word.every.value_or(1) > 1 ? "/" : "");
}

static bool CanTellOne(const SpokenEffect& effect) {
    // Comes first, since What() needs at least one word.
    if (effect.line.words.empty() || (!effect.whom.empty() && !Texts::Has(effect.whom))) return false;
    // A weapon is told by its own description, which has no room for when and how often.
    if (effect.IsWeapon()) return effect.IsPlain();
    return Texts::Has(Key("sentences", effect.What().name)) &&
           std::all_of(effect.line.words.begin() + 1, effect.line.words.end(),
                       [](const EffectWord& word) { return Texts::Has(Key("when", WhenKey(word))); });
}

// -- sentences -------------------------------------------------------------------------

// Who does something, and what. Several may do the same.
struct Clause {
    // Stands before the other two because they are initialised from it.
    SpokenEffect effect;
    std::string whom;
    // Chooses between the first and second form of a verb. Whoever is not named counts as one, and
    // so does the HQ; other targets are plurals.
    bool isOne;

    explicit Clause(const GameEffectData& data)
        : effect(data),
          whom(effect.whom.empty() ? "" : Texts::Find(effect.whom)),
          isOne(whom.empty() || effect.whom == Key("whom", "HQ")) {}

    // What stands in brackets is left out where nobody is named.
    std::string Fill(std::string text, bool isNamed, const std::string& number,
                     const std::string& what) const {
        // Each turn takes away one '[', so the loop ends even where no ']' follows.
        for (size_t open; (open = text.find('[')) != text.npos;) {
            size_t close = std::min(text.find(']', open), text.size() - 1);
            std::string inner = text.substr(open + 1, close - open - 1);
            text.replace(open, close + 1 - open, isNamed ? inner : "");
        }
        // {who} with forms gives the form for one or several, without them the name. {+} gives its
        // first form from 0 upwards and its second below. {what} is the text to be wrapped, and
        // any other name stands for the number or the form that goes with it.
        return Filled(text, [&](std::string_view name, std::string_view forms) {
            if (name == "who") return forms.empty() ? whom : Form(forms, isOne ? 0 : 1);
            if (name == "+") return Form(forms, effect.Amount() < 0 ? 1 : 0);
            if (name == "what") return what;
            return forms.empty() ? number : FormFor(number, forms);
        });
    }

    // Puts each word about when and how often around what has been said.
    std::string Around(std::string text, const char* table) const {
        // Word 0 is the deed and is told already. Each further word wraps the result so far as
        // {what}, so the last word ends up outermost.
        for (size_t i = 1; i < effect.line.words.size(); i++) {
            const EffectWord& word = effect.line.words[i];
            const std::string key = Key(table, WhenKey(word));
            // Passes over a word without text. For sentences CanTellOne has ruled this out, but
            // nobody checks the table of names for these words.
            if (!Texts::Has(key)) continue;
            double count = word.every.value_or(0);
            // A first argument goes before the count of the event: "per wave(2)" gives 2. One that
            // is no number, as in beside(CB01), gives 0.
            if (!word.arguments.empty()) count = ReadNumber(word.arguments[0]).value_or(0);
            text = Fill(Texts::Find(key), !whom.empty(), Written(count), text);
        }
        return text;
    }

    std::string Text(bool isNamed) const {
        return Around(Fill(Texts::Find(Key("sentences", effect.What().name)), isNamed, effect.Sum(), {}),
                      "when");
    }

    std::string Name() const {
        if (effect.IsWeapon())
            return Texts::Find("Weapons." + std::string(effect.What().arguments[0]) + ".name");
        // Uses Number and not Sum, so a title shows the figure of the effect and not what it means
        // for the headquarters at the moment.
        const std::string number = (effect.Amount() < 0 ? Minus : "+") + effect.Number();
        std::string name =
            Around(Fill(Texts::Find(Key("names", effect.What().name)), false, number, {}), "names");
        // Whoever is handed the effect goes before the target of the effect inside.
        const std::string id = effect.handedTo.empty() ? std::string(effect.line.whom) : effect.handedTo;
        if (id.empty()) return name;
        if (Texts::Has(Key("names", id))) return Fill(Texts::Find(Key("names", id)), false, {}, name);
        // Turns "Buildings.CB01.plural" into "Buildings.CB01.name".
        const std::string own = effect.whom.substr(0, effect.whom.rfind('.')) + ".name";  // not the plural
        return Formatted(Texts::Find("Effects.of"), {Texts::Find(own), name});
    }
};

// Latin and Cyrillic; others know no capitals.
static std::string Capitalized(std::string text) {
    size_t first = 0;
    while (first < text.size() && text[first] == '<')
        first = text.find('>', first) + 1;  // no tag is a letter
    // Gives 0 past the end, so that an empty text comes back unchanged.
    auto letter = [&](size_t i) -> unsigned char { return first + i < text.size() ? text[first + i] : 0; };
    // Decodes one or two bytes of UTF-8: C3 A9 becomes 0xE9, the small é.
    const int code = letter(0) < 0x80 ? letter(0) : (letter(0) & 0x1F) << 6 | (letter(1) & 0x3F);
    int capital = code;
    if ((code >= 'a' && code <= 'z') || (code >= 0xE0 && code <= 0xFE) || (code >= 0x430 && code <= 0x44F)) {
        // In these three ranges the capital stands 0x20 lower: 0xE9 becomes 0xC9.
        capital = code - 0x20;
    } else if (code >= 0x100 && code <= 0x17E && letter(0) < 0xE0) {
        // Here capitals and small letters alternate, and the small ones are odd in some stretches
        // and even in others: ą is 0x105 with its capital at 0x104, ł is 0x142 with its capital at
        // 0x141.
        const bool isOddSmall = code < 0x139 || (code > 0x148 && code < 0x179);
        if ((code % 2 == 1) == isOddSmall) capital = code - 1;
    }
    // Letters of three or more bytes are not decoded properly above, so they are left alone.
    if (capital == code || letter(0) >= 0xE0) return text;
    if (code < 0x80) {
        text[first] = static_cast<char>(capital);
    } else {
        // The capital takes as many bytes as the small letter, so it can be written in place: 0xC9
        // becomes C3 89.
        text[first] = static_cast<char>(0xC0 | capital >> 6);
        text[first + 1] = static_cast<char>(0x80 | (capital & 0x3F));
    }
    return text;
}

static std::string Joined(const char* how, const std::string& first, const std::string& second) {
    // With one side empty the other comes back without any link between them. The loops below rely
    // on this when they start from an empty text.
    if (first.empty() || second.empty()) return first + second;
    return Formatted(Texts::Find(std::string("Effects.") + how), {first, second});
}

// Several who do the same share a sentence.
static std::vector<Clause> Clauses(const GameEffectList& effects, const EffectTexts::Amounts& today = {},
                                   bool isOffer = false) {
    std::vector<Clause> clauses;
    for (const auto& effect : effects) {
        Clause next(*effect);
        next.effect.isOffered = isOffer;
        // Figures from the caller replace the written one; an empty answer keeps it.
        if (auto amounts = today ? today(*effect) : std::vector<double>(); !amounts.empty())
            next.effect.amounts = std::move(amounts);
        // Only looks at the clause just before, so effects that are to share a sentence must be
        // neighbours. The shared clause keeps the figures of the first.
        if (!clauses.empty() && !next.whom.empty() && clauses.back().effect.Deed() == next.effect.Deed()) {
            clauses.back().whom = Joined("and", clauses.back().whom, next.whom);
            // From here on the verb takes its plural, even if the first was the HQ.
            clauses.back().isOne = false;
        } else {
            clauses.push_back(std::move(next));
        }
    }
    return clauses;
}

static std::string SentencesOf(const std::vector<Clause>& clauses) {
    std::string all;
    for (size_t i = 0; i < clauses.size(); i++) {
        const Clause& clause = clauses[i];
        if (clause.effect.IsWeapon()) {
            const std::string weapon(clause.effect.What().arguments[0]);
            // A description is a finished text and gets neither a capital nor the frame of a
            // sentence.
            all = Joined("next", all, Texts::Find("Weapons." + weapon + ".description"));
            continue;
        }
        // The loop below draws in the next clauses of the same name and moves i past them. It
        // stops at one that says when or how often, which begins a sentence of its own.
        std::string sentence = clause.Text(!clause.whom.empty());
        // What somebody does besides follows without naming him again.
        while (!clause.whom.empty() && clause.effect.IsPlain() && i + 1 < clauses.size() &&
               clauses[i + 1].whom == clause.whom && clauses[i + 1].effect.IsPlain())
            sentence = Joined("besides", sentence, clauses[++i].Text(false));
        all = Joined("next", all, Formatted(Texts::Find("Effects.sentence"), {Capitalized(sentence)}));
    }
    return all;
}

std::string EffectTexts::Sentences(const GameEffectList& effects, const Amounts& today) {
    return SentencesOf(Clauses(effects, today));
}

std::string EffectTexts::Name(const GameEffectList& effects) {
    std::string all;
    for (const Clause& clause : Clauses(effects)) all = Joined("list", all, clause.Name());
    // Only the start of the whole list gets a capital, not each name in it.
    return Capitalized(all);
}

// -- whose texts can be made -----------------------------------------------------------

bool EffectTexts::CanTell(const GameEffectList& effects) {
    // An empty list has nothing to tell, though all_of would accept it.
    return !effects.empty() &&
           std::ranges::all_of(effects, [](auto& effect) { return CanTellOne(SpokenEffect(*effect)); });
}

bool EffectTexts::CanName(const GameEffectList& effects) {
    // CanTell goes first, because What() below needs a parsed word.
    return CanTell(effects) && std::ranges::all_of(effects, [](auto& data) {
               SpokenEffect effect(*data);
               return effect.IsWeapon() || Texts::Has(Key("names", effect.What().name));
           });
}

void EffectTexts::MakeTitle(const std::string& key, const GameEffectList& effects) {
    // Holds its own copy of the list, so that it does not depend on the caller's.
    if (CanName(effects)) Texts::Make(key, [effects] { return Name(effects); });
}

static constexpr const char* OfOffer = ".offer";

void EffectTexts::MakeDescription(const std::string& key, const GameEffectList& effects,
                                  const std::string& aside) {
    if (!CanTell(effects)) return;
    // Makes two texts, one under the key itself and one under the key with ".offer". They differ
    // in whether the armour of the headquarters is reckoned with this effect left out.
    for (bool isOffer : {false, true}) {
        Texts::Make(isOffer ? key + OfOffer : key, [effects, aside, isOffer] {
            return Joined("next", SentencesOf(Clauses(effects, {}, isOffer)),
                          Texts::Has(aside) ? Texts::Find(aside) : "");
        });
    }
}

std::string EffectTexts::OfferKey(const std::string& description) {
    // Falls back on the plain key where MakeDescription has made no text for offers.
    return Texts::Has(description + OfOffer) ? description + OfOffer : description;
}

void EffectTexts::MakeWalker(const std::string& key, const std::string& characterId) {
    // Keeps only the id and looks the character up whenever the function runs. The text gives its
    // health first, then for each weapon slot the weapon's description with its figures filled in.
    Texts::Make(key, [characterId] {
        const CharacterData& one = CharacterData::ResourceLoadAlly(characterId);
        std::string all = Formatted(Texts::Find("Effects.walks"), {std::to_string(one.health)});
        for (const WeaponSlotData& slot : one.weaponSlots) {
            const WeaponData& weapon = *slot.weaponData;
            all = Joined("next", all, ShotFigures(weapon).In(weapon.weaponDescriptionLocString.Text()));
        }
        return all;
    });
}

void EffectTexts::MakeSum(const std::string& key, std::vector<std::string> parts) {
    // The parts are keys, looked up when the function runs. One without text is left out along
    // with its link.
    Texts::Make(key, [parts = std::move(parts)] {
        std::string all;
        for (const std::string& part : parts)
            all = Joined("next", all, Texts::Has(part) ? Texts::Find(part) : "");
        return all;
    });
}

}  // namespace keepfront
