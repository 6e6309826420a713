/*
 * Looks for mistakes in the game's content and gathers them as lines of text, so that one run can
 * tell many of them. The single checks append to a list that is handed from one to the next.
 * CheckContent and BrokenContent both begin with the files, then the definitions and templates;
 * after that the first turns to texts, models, sounds and rarities, the second to what a run
 * needs. Files come first because the other checks work on what has been read from them.
 * MissingTranslations stands apart and only compares keys.
 */
#include "game/data/ContentCheck.h"

#include "engine/audio/AudioClip.h"
#include "engine/core/Files.h"
#include "engine/scene/Template.h"
#include "engine/text/Icons.h"
#include "engine/ui/Sprite.h"
#include "framework/audio/AudioContextResources.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/player/AchievementData.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/BundleData.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/FtueBubbleData.h"
#include "game/data/player/HeroData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/BundleSettingsData.h"
#include "game/data/settings/CurrencySettingsData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/zones/ZoneCheck.h"
#include "game/data/zones/ZoneRootData.h"

namespace keepfront {

using Keys = std::set<std::string>;

// The keys of all texts in a value and whatever it consists of.
template <class T>
static void CollectKeys(const T& value, Keys& keys) {
    // The first branch that fits decides at compile time. LocalizedString must come first, so that
    // its key is taken instead of its fields being searched. Numbers and other plain values fit no
    // branch and add nothing.
    if constexpr (std::is_same_v<T, LocalizedString>) {
        if (!value.IsEmpty()) keys.insert(value.key);
    } else if constexpr (Described<T>) {
        T::EachField([&](const char*, auto get) { CollectKeys(get(value), keys); });
    } else if constexpr (detail::Pointer<T>) {
        // Pointers are followed without remembering where the walk has been, so definitions
        // reached this way must not lead back to themselves in a circle.
        if (value) CollectKeys(*value, keys);
    } else if constexpr (detail::MapLike<T>) {
        // Only the values of a map are searched, not its keys.
        for (auto& [key, item] : value) CollectKeys(item, keys);
    } else if constexpr (detail::Growing<T> && !std::is_same_v<T, std::vector<bool>> &&
                         !std::is_convertible_v<T, std::string>) {
        // Strings are kept out because their elements are mere characters, and vector<bool>
        // because it yields no real references for the loop to bind to.
        for (auto& item : value) CollectKeys(item, keys);
    }
}

template <class... T>
static Keys KeysOfAll() {
    // A set, so that a key used by many definitions is looked up and reported once.
    Keys keys;
    auto collect = [&](auto& all) {
        for (auto* definition : all) CollectKeys(*definition, keys);
    };
    (collect(Database::All<T>()), ...);
    return keys;
}

static void CheckTexts(std::vector<std::string>& mistakes) {
    // A kind of definition that isn't in this list has its texts unchecked, so a new kind with
    // texts belongs here.
    Keys keys = KeysOfAll<BuildingData, CharacterData, WeaponData, SkillData, HeroData, FactionData, RunData,
                          FtueBubbleData, BundleData, AchievementData>();
    CollectKeys(GlobalSettingsData::Instance(), keys);
    CollectKeys(Database::Settings<CurrencySettingsData>(), keys);
    for (const std::string& key : keys) {
        if (!Texts::Has(key)) mistakes.push_back(fmt::format("texts/en.json: {}: missing", key));
    }
    // The opposite mistake: a text is written by hand although it can be made from the effects. An
    // empty entry is let pass.
    for (auto& [key, text] : Texts::All("en")) {
        if (Texts::CanMake(key) && !text.empty())
            mistakes.push_back(fmt::format("texts/en.json: {}: its effects say it themselves", key));
    }
}

// What the game fills in, draws or explains: "{0}", "<sprite=threat>", "<style=Slow>". Forms to choose from
// are each language's own affair.
static std::set<std::string> Marks(const std::string& text) {
    // As a set, the marks have neither order nor number. A translation may move "{0}" to another
    // place or repeat it and still match the English text.
    std::set<std::string> marks;
    // The search goes on one character after the bracket, not after the whole mark, so marks
    // inside a form are found too. In "{0:a <sprite=threat>}" the first piece runs from "{" to ">"
    // and is dropped for its colon; the next one found is "<sprite=threat>", which counts.
    for (size_t at = 0; (at = text.find_first_of("{<", at)) != text.npos; at++) {
        std::string mark = text.substr(at, text.find_first_of("}>", at) + 1 - at);
        const bool isFilledIn = mark[0] == '{' && mark.find(':') == mark.npos;
        if (isFilledIn || mark.starts_with("<sprite=") || mark.starts_with("<style="))
            marks.insert(std::move(mark));
    }
    return marks;
}

// Each language says what English says, and nothing else.
static void CheckTranslations(std::vector<std::string>& mistakes) {
    const auto& english = Texts::All("en");
    for (const std::string& language : Texts::Languages()) {
        const auto& texts = Texts::All(language);
        const auto tell = [&](const std::string& key, const char* what) {
            mistakes.push_back(fmt::format("texts/{}.json: {}: {}", language, key, what));
        };
        for (auto& [key, text] : english) {
            // A text that this language lacks is passed over here, since MissingTranslations tells
            // of those.
            auto found = texts.find(key);
            if (found != texts.end() && Marks(found->second) != Marks(text))
                tell(key, "its {0}, <sprite> or <style> are not those of the English text");
        }
        for (auto& [key, text] : texts) {
            if (!english.contains(key)) tell(key, "there is no such English text");
        }
    }
}

// Whoever has a place on the board, or leads a run, is seen.
static void CheckModels(std::vector<std::string>& mistakes) {
    std::set<std::string> known;
    // The stem drops folder and extension, so a model counts as known wherever it lies below
    // "models".
    for (auto& file : WrittenFilesBelow(Folders::Content() / "models")) known.insert(file.stem());
    const auto check = [&](const std::string& model) {
        if (!known.contains(model)) mistakes.push_back(fmt::format("models: {}.json: missing", model));
    };
    for (const BuildingData* one : Database::All<BuildingData>()) check(one->name);
    for (const CharacterData* one : Database::All<CharacterData>()) check(one->name);
    // A hero needs a model under a name with a suffix: for a hero "Ada" the file is
    // "Ada-bust.json".
    for (const HeroData* one : Database::All<HeroData>()) check(one->name + "-bust");
}

// Whoever isn't among them is never seen. Only the lessons bring their own.
static void CheckHeroes(std::vector<std::string>& mistakes) {
    const auto& order = GlobalSettingsData::Instance().heroesSettings.heroesOrder;
    for (const HeroData* one : Database::All<HeroData>()) {
        if (one->factionType != "FtueFaction" && !std::ranges::count(order, one->name))
            mistakes.push_back(fmt::format("settings.json: heroesOrder: {} is missing", one->name));
    }
}

// What definitions ask for must be there.
static void CheckSoundIds(std::vector<std::string>& mistakes) {
    std::ranges::move(CheckSounds(), std::back_inserter(mistakes));
    const std::vector<std::string> known = AudioClip::Names();
    const auto check = [&](const std::string& owner, const std::string& sound) {
        // An empty id means that the definition names no sound, which is allowed.
        if (!sound.empty() && !std::ranges::count(known, sound))
            mistakes.push_back(fmt::format("{}: there is no sound {}", owner, sound));
    };
    for (const WeaponData* one : Database::All<WeaponData>())
        check(one->name, one->fireSoundId), check(one->name, one->bulletImpactSoundEventId);
    for (const CharacterData* one : Database::All<CharacterData>()) check(one->name, one->deathSoundId);
}

// Also those that nobody has asked for yet.
static void CheckTemplates(std::vector<std::string>& mistakes) {
    const std::filesystem::path root = Folders::Content() / "templates";
    // Several templates can report the same mistake; the set keeps one of each and puts them in
    // alphabetical order.
    std::set<std::string> found;
    for (auto& file : WrittenFilesBelow(root)) {
        // Templates are loaded by their path below the root without the extension:
        // "templates/ui/Card.json" becomes "ui/Card".
        std::string path = file.lexically_relative(root).replace_extension();
        if (const Template* one = Template::Load(path)) {
            for (std::string& mistake : one->Check()) found.insert(std::move(mistake));
        } else {
            found.insert("templates/" + path + ".json: cannot be read");
        }
    }
    std::ranges::copy(found, std::back_inserter(mistakes));
}

// A key that no text has would be shown itself.
static void CheckWordsOfScreens(std::vector<std::string>& mistakes) {
    // The opening quote is part of what is searched for, so only strings that begin with "UI." are
    // found, not those that contain it further on. The files are searched as raw text, which finds
    // such a string in whatever field it stands.
    constexpr std::string_view Begin = "\"UI.";
    const std::filesystem::path root = Folders::Content();
    for (auto& file : WrittenFilesBelow(root / "templates")) {
        const std::string text = ReadFile(file).value_or("");
        for (size_t at = 0; (at = text.find(Begin, at)) != text.npos; at++) {
            // The key lies between the two quotes. With the opening quote at 10 and the closing
            // one at 19, it starts at 11 and has 19 - 10 - 1 = 8 characters, as in UI.Start.
            std::string key = text.substr(at + 1, text.find('"', at + 1) - at - 1);
            if (!Texts::All("en").contains(key))
                mistakes.push_back(file.lexically_relative(root).string() + ": there is no text " + key);
        }
    }
}

// It would stand for something that somebody looks for later.
static void RefuseNull(const JsonReader& from) {
    if (from.IsNull()) return from.Mistake("null says nothing");
    // Members of an object and elements of a list are both reached by index. Anything else has no
    // parts, which ends the recursion.
    const size_t parts = from.IsObject() ? from.Members() : from.IsList() ? from.Elements() : 0;
    for (size_t i = 0; i < parts; i++) RefuseNull(from[i]);
}

// Each can be read, and those that nobody can do without are there.
static std::vector<std::string> CheckFiles() {
    const std::filesystem::path root = Folders::Content();
    std::vector<std::string> mistakes;
    // These are asked for by name, because the walk below only meets files that exist and can't
    // notice one that is absent.
    for (const char* file :
         {"views.json", "notifications.json", "devices.json", "connection.json", "zones/board.json",
          "ui/colors.json", "ui/medals.json", "ui/photographs.json", "ui/plates.json", "ui/shots.json",
          "ui/styles.json", "materials/Models.json", "materials/Props.json", "icons/stroke.svg"}) {
        if (!std::filesystem::exists(root / file)) mistakes.push_back(std::string(file) + ": no such file");
    }
    for (auto& file : WrittenFilesBelow(root)) {
        // Caught for each file, so that one that can't be parsed doesn't hide the mistakes in
        // those after it.
        try {
            const std::string name = file.lexically_relative(root);
            const JsonDocument document(ReadFile(file).value_or(""), name);
            RefuseNull(JsonReader(*document, {.file = name, .mistakes = &mistakes}));
        } catch (const std::exception& error) {
            mistakes.push_back(error.what());
        }
    }
    return mistakes;
}

// Crates draw by how rare things are.
static void CheckRarities(std::vector<std::string>& mistakes) {
    const GlobalSettingsData& settings = GlobalSettingsData::Instance();
    const RaritySettings &doctrines = settings.doctrineSettings, &blueprints = settings.blueprintSettings;
    const auto check = [&](const char* file, const auto& all, const RaritySettings& tiers) {
        for (const auto* one : all) {
            // Designers count rarities from 1, the list of tiers from 0: with four tiers, a
            // rarityIndex of 4 is tested as 3, the last one. What crates don't offer may have any
            // value.
            if (one->availableInBundles && !tiers.IsValidRarityIndex(one->rarityIndex - 1))
                mistakes.push_back(
                    fmt::format("{}: {}.rarityIndex: crates offer it, so it has one from 1 to {}", file,
                                one->name, tiers.rarities.size()));
        }
    };
    check("skills", Database::All<SkillData>(), doctrines);
    check("blueprints.json", Database::All<BlueprintData>(), blueprints);
    // Doctrines and blueprints have tiers of their own, so the pictures of both are tried.
    for (const RaritySettings* all : {&doctrines, &blueprints}) {
        for (const BlueprintRarityData& tier : all->rarities) {
            if (!Assets::Load<Sprite>(tier.raritySprite))
                mistakes.push_back(
                    fmt::format("settings.json: rarities: there is no picture {}", tier.raritySprite));
        }
    }
}

// What every game asks of the designers' figures.
static void CheckFigures(std::vector<std::string>& mistakes) {
    const GlobalSettingsData& settings = GlobalSettingsData::Instance();
    constexpr size_t Speeds = 3;
    if (settings.generalSettings.speedMultipliers.size() < Speeds)
        mistakes.push_back(fmt::format("settings.json: speedMultipliers: there are fewer than {}", Speeds));
    if (settings.heroesSettings.heroesOrder.empty())
        mistakes.push_back("settings.json: heroesOrder: nobody leads a run");
    for (int32_t difficulty : {-1, 0}) {  // the lessons, and the first run after them
        // Runs are found by their difficultyValue, so their order in the list doesn't matter here.
        if (!std::ranges::count(settings.runDatas, difficulty, &RunData::difficultyValue))
            mistakes.push_back(fmt::format("runs.json: there is no run of difficulty {}", difficulty));
    }
}

// What the board is made of.
static void CheckBoard(std::vector<std::string>& mistakes) {
    ZoneRootData board;
    ReadText(ReadContent("zones/board.json"), board);
    // Goes through the fields as ZoneRootData describes them. A field added there is demanded here
    // without further work, but it must be of a type that tests as false while it is empty.
    ZoneRootData::EachField([&](const char* name, auto get) {
        if (!get(board)) mistakes.push_back(fmt::format("zones/board.json: {}: missing", name));
    });
}

// What settings name by its path.
static void CheckCards(std::vector<std::string>& mistakes) {
    const auto& crates = Database::Settings<BundleSettingsData>();
    std::vector<std::string> paths{GlobalSettingsData::Instance().blueprintSettings.cardTemplate,
                                   crates.cardTemplate, crates.standardCardItemTemplate,
                                   crates.narrowCardItemTemplate, crates.lowCardItemTemplate};
    // Each of these maps leads from a kind to a path, and only the path matters here. The kinds
    // themselves are not compared with any list.
    for (auto& [kind, path] : crates.cardItemTemplates) paths.push_back(path);
    for (auto& [kind, path] : crates.packsTemplate) paths.push_back(path);
    for (const std::string& path : paths) {
        // Tested by loading, so a template that exists but can't be read is reported here as well.
        if (!Template::Load(path)) mistakes.push_back(fmt::format("templates/{}.json: no such file", path));
    }
}

static std::vector<std::string> CheckDefinitions() {
    // Asking for the mistakes makes the Database read all definitions, if nobody has done so yet.
    // The list is copied, so the mistakes of the zones are added to the answer and not to the
    // Database's own.
    std::vector<std::string> mistakes = Database::Mistakes();
    std::ranges::move(CheckZones(Folders::Content() / "zones"), std::back_inserter(mistakes));
    return mistakes;
}

std::vector<std::string> BrokenContent() {
    std::vector<std::string> mistakes = CheckFiles();
    try {
        // Unlike CheckContent, this goes on after broken files, so their mistakes and those of the
        // definitions are told together.
        std::ranges::move(CheckDefinitions(), std::back_inserter(mistakes));
        CheckTemplates(mistakes);
        // These three use settings, runs and templates as if they were in order, so they wait
        // until nothing has been found wrong with them.
        if (mistakes.empty()) CheckFigures(mistakes), CheckBoard(mistakes), CheckCards(mistakes);
    } catch (const std::exception& error) {  // what cannot be read at all has been told
        if (mistakes.empty()) mistakes.push_back(error.what());
    }
    std::set<std::string> told;
    // A broken file can be reported both by CheckFiles and by the Database. The insertion fails
    // for a line that was told before, which removes the repetition and leaves the first one in
    // its place.
    std::erase_if(mistakes, [&](const std::string& one) { return !told.insert(one).second; });
    return mistakes;
}

std::vector<std::string> CheckContent() {
    std::vector<std::string> mistakes = CheckFiles();
    if (!mistakes.empty()) return mistakes;  // whatever refers to them would be told, too
    // The list is empty at this point, so the assignment loses nothing; the checks after it
    // append. They run even if the definitions have mistakes, and an exception from one of them
    // goes to the caller.
    mistakes = CheckDefinitions();
    CheckTemplates(mistakes);
    CheckTexts(mistakes);
    CheckTranslations(mistakes);
    CheckWordsOfScreens(mistakes);
    CheckModels(mistakes);
    CheckHeroes(mistakes);
    CheckSoundIds(mistakes);
    CheckRarities(mistakes);
    std::ranges::move(Icon::Mistakes(), std::back_inserter(mistakes));
    return mistakes;
}

std::vector<std::string> MissingTranslations() {
    std::vector<std::string> missing;
    for (auto& [key, text] : Texts::All("en")) {
        // Each name brings its own leading space, which is why the format below has none after
        // "in". A key that "de" and "fr" lack gives "texts: UI.Start: missing in de fr".
        std::string languages;
        for (const std::string& one : Texts::Languages()) {
            if (!Texts::All(one).contains(key)) languages += " " + one;
        }
        if (!languages.empty()) missing.push_back(fmt::format("texts: {}: missing in{}", key, languages));
    }
    // Sorted, so that the answer doesn't depend on the order in which the texts are kept.
    std::ranges::sort(missing);
    return missing;
}

}  // namespace keepfront
