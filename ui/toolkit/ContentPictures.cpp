/*
 * Chooses the picture for a piece of content. The overloads that return a sprite turn the data
 * into a name and end in Photograph, which looks in a palette's folder under models/, or in Icon,
 * which looks under icons/. Palettes belong to factions, so buildings and people need their
 * faction worked out first. Weapons and effects find their sign in JSON tables read through
 * SignBook; for effects the result is a Medal, not a sprite.
 */
#include "ui/toolkit/ContentPictures.h"

#include "engine/core/Colors.h"
#include "engine/core/Files.h"
#include "engine/core/Ordered.h"
#include "engine/core/ProcessState.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/fighters/BulletData.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/ids/FactionsType.h"
#include "game/data/player/AchievementData.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/HeroData.h"
#include "game/data/player/SkillData.h"
#include "game/data/signals/RunningGame.h"

namespace keepfront {

static Sprite* Icon(const std::string& name) { return Assets::Load<Sprite>("icons/" + name); }

// A photograph of a model in the colours of a palette.
static Sprite* Photograph(const std::string& palette, const std::string& model) {
    return Assets::Load<Sprite>("models/" + palette + "/" + model);
}

// In the colours of the run's faction; a headquarters in its own.
Sprite* ContentPictures::Of(const BuildingData& building) {
    std::string faction = RunningGame::Get().faction();
    // The name of the run's faction can be empty; the first key then stands in, so that there is a
    // palette to take.
    if (faction.empty()) faction = FactionsType::Keys.front();
    for (const std::string& id : FactionsType::Keys) {
        // This comes last and so overrides the run: in a run of Faction1, the building named as
        // hqType of Faction2 is shown in the palette of Faction2. Every id in Keys must load, as
        // the result is used unchecked.
        if (FactionData::ResourceLoad(id)->hqType == building.name) faction = id;
    }
    return Photograph(FactionData::ResourceLoad(faction)->palette, building.GetBuildingIcon(faction));
}

// The ids of people begin with the number of their faction: "F2H01".
static std::string PeopleOf(const std::string& id) {
    // "F2H01" gives "2", so Faction2 is asked for its palette. An id that leads to no faction gets
    // "line-people". The id must not be empty, since substr throws when it starts past the end.
    const FactionData* faction = FactionData::ResourceLoad("Faction" + id.substr(1, 1));
    return (faction ? faction->palette : "line") + "-people";
}

Sprite* ContentPictures::Of(const CharacterData& character) {
    const std::string& name = character.characterIcon;
    // For one's own side the icon name serves twice, as the model and as the id from which the
    // palette is read, so it must carry the faction's number.
    if (!character.isEnemy) return Photograph(PeopleOf(name), name);
    // Most have a model of their own for cards, which lies still.
    bool hasCard = std::filesystem::exists(Folders::Content() / "models/cards" / (name + "-card.json"));
    // Foes share one palette whatever the run. Without a card the plain name is used.
    return Photograph("swarm", hasCard ? name + "-card" : name);
}

Sprite* ContentPictures::Of(const HeroData& hero) {
    return Photograph(PeopleOf(hero.name), hero.name + "-bust");
}

Sprite* ContentPictures::FaceOf(const HeroData& hero) {
    return Photograph(PeopleOf(hero.name), hero.name + "-bust@faces");
}

Sprite* ContentPictures::Of(const FactionData& faction) {
    static const std::unordered_map<std::string, const char*> signs{
        {"Faction1", "line"}, {"Faction2", "forge"}, {"Faction3", "gale"}};
    auto sign = signs.find(faction.name);
    return Icon(sign == signs.end() ? "line" : sign->second);
}

Sprite* ContentPictures::Soldier(const FactionData& faction, const std::string& rank) {
    // The faction is given here because a rank has no number that PeopleOf could read.
    return Photograph(faction.palette + "-people", rank + "-bust");
}

std::pair<Color, Color> ContentPictures::GroundOf(const FactionData& faction) {
    Color plain = faction.factionColor;
    // Each colour falls back by itself: if only one name is unknown, factionColor fills that place
    // alone.
    return {NamedColor(faction.palette + "-portrait").value_or(plain),
            NamedColor(faction.palette + "-faction").value_or(plain)};
}

// Signs in a file of their own.
template <class Id, class Sign>
struct SignBook {
    OrderedMap<Id, Sign> signs;
    // Reading happens in the constructor, so a book is filled before anyone can search it.
    explicit SignBook(const std::string& file) { ReadText(ReadContent(file), signs, file); }
};

// What it is good at besides stands beside its name.
Sprite* ContentPictures::Of(const WeaponData& weapon) {
    struct Shots : SignBook<BulletPoolDataId, std::string> {
        Shots() : SignBook("ui/shots.json") {}
    };
    static ProcessState<Shots> shots;
    const std::string* sign = shots->signs.Find(weapon.GetBulletData().templateId);
    // A bullet whose templateId is not in the table still gets a sign.
    return Icon(sign ? *sign : "fire-rate");
}

Sprite* ContentPictures::Of(const AchievementData& achievement) {
    const std::string& icon = achievement.icon;
    // The field holds the id of a hero, the id of a building or the name of an icon. The order
    // decides: an id known to both tables shows the hero's face, and what neither knows is taken
    // as an icon.
    if (auto* hero = Database::Find<HeroData>(icon)) return FaceOf(*hero);
    if (auto* building = Database::Find<BuildingData>(icon)) return Of(*building);
    return Icon(icon);
}

Sprite* ContentPictures::Of(CurrencyType currency) {
    switch (currency) {
        case CurrencyType::Supply:
            return Icon("supply");
        case CurrencyType::Reconnaissance:
            return Icon("recon");
        case CurrencyType::Tech:
            return Icon("tech");
        default:
            return Icon("line");
    }
}

struct Medals : SignBook<GameEffectType, ContentPictures::Medal> {
    Medals() : SignBook("ui/medals.json") {}
};
static ProcessState<Medals> medals;

const ContentPictures::Medal& ContentPictures::Of(const SkillData& skill) { return Of(skill.effects); }

const ContentPictures::Medal& ContentPictures::Of(const GameEffectList& effects) {
    static const Medal plain;
    if (effects.empty()) return plain;
    const GameEffectData& first = *effects[0];
    if (const Medal* found = medals->signs.Find(first.gameEffectType)) return *found;
    // An effect without a medal passes the question on to its own effects, and the end of that
    // chain gives the plain medal. If the first effect has no entry but hands on one that has,
    // that medal is returned; the second effect of a list is not looked at. The chain must not
    // lead back to itself.
    return Of(first.externalGameEffects);
}

}  // namespace keepfront
