/*
 * Keeps the definitions and settings of the game in one Content, which is read as a whole when
 * somebody first asks for anything in it. Each kind of definition has a ContentSet that goes
 * through three steps: Open makes an empty object for each id, Fill reads the JSON into these
 * objects, and Close removes what nobody has written and lists the rest. Content::Read takes all
 * sets through one step before the next begins. Mistakes in the files are collected on the way
 * instead of ending the reading.
 */
#include "game/data/Database.h"

#include "engine/core/Files.h"
#include "engine/core/ProcessState.h"
#include "engine/core/TypeName.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/fighters/BulletData.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/ids/BlueprintsType.h"
#include "game/data/ids/BulletsType.h"
#include "game/data/ids/CharactersType.h"
#include "game/data/ids/FactionsType.h"
#include "game/data/ids/HQsType.h"
#include "game/data/ids/HeroesType.h"
#include "game/data/ids/NeutralsType.h"
#include "game/data/ids/SkillsType.h"
#include "game/data/ids/TowersType.h"
#include "game/data/ids/WeaponsType.h"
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

namespace keepfront {

using Mistakes = std::vector<std::string>;
using Ids = std::vector<std::string>;

// A file of content while it is being read.
struct ContentFile {
    // The order of these members matters, since they are initialised in it: parsing json writes
    // into repeated, and root is made from json and options.
    std::vector<std::string> repeated;
    JsonReader::Options options;
    JsonDocument json;
    JsonReader root{*json, options};

    ContentFile(const std::string& name, Mistakes& mistakes)
        : options{.file = name, .mistakes = &mistakes, .strict = true}, json(TextOf(name), name, &repeated) {
        for (const std::string& id : repeated) mistakes.push_back(name + ": " + id + ": written twice");
    }

    static std::string TextOf(const std::string& name) {
        if (auto text = ReadFile(Folders::Content() / name)) return *text;
        // Thrown instead of answering an empty text, so that Open reports the file and marks the
        // set as incomplete.
        throw JsonError(name + ": no such file");
    }
};

// All definitions of one kind. They come from one file, or from all files of a folder.
template <class T>
class ContentSet {
public:
    // Filled by Close, so it is still empty while definitions and settings are being read.
    std::vector<const T*> all;

    // Answers null for an unknown id. Between Open and Close it also finds definitions that are
    // not filled yet.
    T* Find(const std::string& id) const {
        auto found = byId.find(id);
        return found == byId.end() ? nullptr : found->second.get();
    }

    // First all definitions exist, then they are filled: any may refer to any. Those that nobody has written
    // go at the end, so that one gap isn't reported wherever somebody refers to it.
    void Open(const std::string& place, const Ids& catalogue, bool isCatalogueComplete, Mistakes& mistakes);
    void Fill();
    void Close(Mistakes& mistakes);

private:
    std::string place;
    // Held by pointer, so that a file stays where it is when the list grows; its root reader was
    // made from the json beside it.
    std::vector<std::unique_ptr<ContentFile>> files;
    // Once a file can't be read, nobody knows which ids it held, so Close doesn't call the absent
    // ones missing.
    bool areFilesBroken = false;
    // Keeps the order in which ids were added, which the hash map below doesn't; Close lists the
    // definitions in this order.
    Ids ids;
    std::set<std::string> written;
    std::unordered_map<std::string, std::unique_ptr<T>> byId;

    void Add(const std::string& id);
};

static std::vector<std::string> FilesAt(const std::string& place) {
    std::vector<std::string> names;
    for (auto& file : WrittenFiles(Folders::Content() / place))
        names.push_back(place + "/" + file.filename().string());
    // "weapons" stands for the files in the folder "weapons" if there are any, otherwise for the
    // single file "weapons.json".
    return names.empty() ? std::vector{place + ".json"} : names;
}

template <class T>
void ContentSet<T>::Open(const std::string& from, const Ids& catalogue, bool isCatalogueComplete,
                         Mistakes& mistakes) {
    place = from;
    for (const std::string& id : catalogue) Add(id);
    for (const std::string& name : FilesAt(place)) {
        try {
            files.push_back(std::make_unique<ContentFile>(name, mistakes));
        } catch (const std::exception& error) {
            mistakes.push_back(error.what());
            areFilesBroken = true;
        }
    }
    // Where the catalogue is complete, a further id in a file is left out here, and Fill reports
    // it as "no such id". Elsewhere the files add ids of their own: skills to those of their
    // catalogue, runs to an empty list.
    if (isCatalogueComplete) return;
    for (auto& file : files) {
        for (size_t i = 0; i < file->root.Members(); i++) Add(std::string(file->root.Name(i)));
    }
}

template <class T>
void ContentSet<T>::Add(const std::string& id) {
    auto [place, isNew] = byId.try_emplace(id);
    // An id that is in the catalogue and in a file comes here twice; the object made the first
    // time stays.
    if (!isNew) return;
    place->second = std::make_unique<T>();
    // Set before anything is read, because Complete derives text keys and icons from the name.
    place->second->name = place->second->uniqueID = id;
    ids.push_back(id);
}

template <class T>
void ContentSet<T>::Fill() {
    for (auto& file : files) {
        for (size_t i = 0; i < file->root.Members(); i++) {
            JsonReader entry = file->root[i];
            std::string id(file->root.Name(i));
            T* definition = Find(id);
            if (!definition) {
                entry.Mistake("no such id");
            } else if (!written.insert(id).second) {
                // The first entry that was read stays, and the later one is not merged into it.
                entry.Mistake("another file has it too");
            } else {
                Read(entry, *definition);
                // Only for kinds that have such a method. It comes after Read, so that it sees
                // which fields the entry has left empty.
                if constexpr (requires { definition->Complete(entry); }) definition->Complete(entry);
            }
        }
    }
    files.clear();
}

template <class T>
void ContentSet<T>::Close(Mistakes& mistakes) {
    for (const std::string& id : ids) {
        if (written.contains(id)) {
            all.push_back(Find(id));
        } else {
            if (!areFilesBroken) mistakes.push_back(fmt::format("{}: {}: missing", place, id));
            // From now on Find answers null for this id. During Fill it was still found, so those
            // who refer to it were not reported as well.
            byId.erase(id);
        }
    }
}

struct Content {
    bool isRead = false;
    Mistakes mistakes;
    std::tuple<ContentSet<BuildingData>, ContentSet<CharacterData>, ContentSet<WeaponData>,
               ContentSet<BulletData>, ContentSet<SkillData>, ContentSet<HeroData>, ContentSet<FactionData>,
               ContentSet<BlueprintData>, ContentSet<RunData>, ContentSet<FtueBubbleData>,
               ContentSet<BundleData>, ContentSet<AchievementData>>
        sets;
    std::tuple<GlobalSettingsData, CurrencySettingsData, BundleSettingsData> settings;

    void Read();
    void ReadSettings();

    template <class T>
    ContentSet<T>& Set() {
        return std::get<ContentSet<T>>(sets);
    }
};
static ProcessState<Content> state;

static Content& Whole() {
    // Each access goes through here, which is what makes the first one read everything.
    if (!state->isRead) state->Read();
    return *state;
}

static Ids Join(std::initializer_list<const Ids*> lists) {
    Ids all;
    for (const Ids* list : lists) all.insert(all.end(), list->begin(), list->end());
    return all;
}

void Content::Read() {
    // Set before the work begins, not after it: reading a ContentRef calls Database::Find, which
    // comes back to Whole and would otherwise start reading again without end.
    isRead = true;
    Set<BuildingData>().Open("buildings", Join({&TowersType::Keys, &NeutralsType::Keys, &HQsType::Keys}),
                             true, mistakes);
    Set<CharacterData>().Open("characters", CharactersType::Keys, true, mistakes);
    Set<WeaponData>().Open("weapons", WeaponsType::Keys, true, mistakes);
    Set<BulletData>().Open("bullets", BulletsType::Keys, true, mistakes);
    Set<SkillData>().Open("skills", SkillsType::Keys, false, mistakes);
    Set<HeroData>().Open("heroes", HeroesType::Keys, true, mistakes);
    Set<FactionData>().Open("factions", FactionsType::Keys, true, mistakes);
    Set<BlueprintData>().Open("blueprints", BlueprintsType::Keys, true, mistakes);
    Set<RunData>().Open("runs", {}, false, mistakes);
    Set<FtueBubbleData>().Open("tutorial", {}, false, mistakes);
    Set<AchievementData>().Open("achievements", {}, false, mistakes);
    Set<BundleData>().Open("packs", {}, false, mistakes);
    std::apply([](auto&... set) { (set.Fill(), ...); }, sets);
    // Between Fill and Close, so that settings referring to an id that nobody has written don't
    // add a mistake to the one that Close reports.
    ReadSettings();
    std::apply([&](auto&... set) { (set.Close(mistakes), ...); }, sets);
    // Must follow Close, which fills the list of runs; before that it would be empty.
    std::get<GlobalSettingsData>(settings).runDatas = Set<RunData>().all;
}

void Content::ReadSettings() {
    auto read = [&](const std::string& name, auto& value) {
        // Caught for each file: if one can't be opened, its settings keep their defaults and the
        // others are still read.
        try {
            ContentFile file(name, mistakes);
            // The namespace is needed, because inside Content the plain name Read would mean the
            // member function.
            keepfront::Read(file.root, value);
        } catch (const std::exception& error) {
            mistakes.push_back(error.what());
        }
    };
    auto& [global, currencies, bundles] = settings;
    read("settings.json", global);
    read("threats.json", global.generalSettings.threatLevels);
    read("currencies.json", currencies.currencies);
    // Needs the currencies from the line above, since it goes through that list.
    currencies.Complete();
    read("cards.json", bundles);
}

template <class T>
const T* Database::Find(const std::string& id) {
    return Whole().Set<T>().Find(id);
}

template <class T>
const T& Database::Get(const std::string& id) {
    if (const T* definition = Find<T>(id)) return *definition;
    throw std::out_of_range(fmt::format("There is no {} '{}'.", TypeName(typeid(T)), id));
}

template <class T>
const std::vector<const T*>& Database::All() {
    return Whole().Set<T>().all;
}

template <class T>
T& Database::Settings() {
    return std::get<T>(Whole().settings);
}

const std::vector<std::string>& Database::Mistakes() { return Whole().mistakes; }

// The templates are defined in this source file, so other files can only use the kinds
// instantiated here. A new kind needs a place in the list below, one in Content::sets and a call
// of Open in Content::Read.
#define DEFINITION(T)                                        \
    template const T* Database::Find<T>(const std::string&); \
    template const T& Database::Get<T>(const std::string&);  \
    template const std::vector<const T*>& Database::All<T>();
REPEAT(DEFINITION, BuildingData, CharacterData, WeaponData, BulletData, SkillData, HeroData, FactionData,
       BlueprintData, RunData, FtueBubbleData, BundleData, AchievementData)
template GlobalSettingsData& Database::Settings();
template CurrencySettingsData& Database::Settings();
template BundleSettingsData& Database::Settings();

}  // namespace keepfront
