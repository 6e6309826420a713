/*
 * Finds sprites by building a path from a folder and the content's name, or by picking a fixed
 * icon. Buildings, characters and heroes come from models/, while factions, weapons and currencies
 * come from icons/. Skills get a Medal from a table keyed by effect type.
 */
#include "ui/toolkit/cards/ContentPictures.h"

#include "engine/core/Files.h"
#include "engine/core/Ordered.h"
#include "engine/core/ProcessState.h"
#include "game/data/BuildingData.h"
#include "game/data/BulletData.h"
#include "game/data/CharacterData.h"
#include "game/data/FactionData.h"
#include "game/data/HeroData.h"
#include "game/data/SkillData.h"
#include "game/data/WeaponData.h"
#include "game/data/ids/HQsType.h"
#include "game/data/ids/NeutralsType.h"

namespace keepfront {

static Sprite* Icon(const std::string& name) { return Assets::Load<Sprite>("icons/" + name); }
static Sprite* Model(const std::string& name) { return Assets::Load<Sprite>("models/" + name); }

Sprite* ContentPictures::Of(const BuildingData& building) {
    auto isAmong = [&](auto& ids) { return std::ranges::find(ids, building.name) != ids.end(); };
    // The lists are asked in this order and a name in neither counts as a tower, so a new
    // headquarters or neutral building must be in its list to be looked for in the right folder.
    const char* folder = isAmong(HQsType::Keys)        ? "headquarters/"
                         : isAmong(NeutralsType::Keys) ? "neutral/"
                                                       : "towers/";
    return Model(folder + building.name);
}

Sprite* ContentPictures::Of(const CharacterData& character) {
    if (!character.isEnemy) return Model("allies/" + character.characterIcon);
    Sprite* card = Model("cards/" + character.characterIcon + "-card");
    // A null sprite is the sign that there is no card; the foe's ordinary model is then loaded
    // instead.
    return card ? card : Model("foes/" + character.characterIcon);
}

Sprite* ContentPictures::Of(const HeroData& hero) { return Model("heroes/" + hero.name + "-bust"); }

Sprite* ContentPictures::Of(const FactionData& faction) {
    static const std::unordered_map<std::string, const char*> signs{
        {"Faction1", "line"}, {"Faction2", "forge"}, {"Faction3", "gale"}};
    auto sign = signs.find(faction.name);
    return Icon(sign == signs.end() ? "line" : sign->second);
}

Sprite* ContentPictures::Of(const WeaponData& weapon) {
    const BulletData& bullet = weapon.GetBulletData();
    // The first match wins: a bullet that is both anti-aircraft and armour-breaking shows "air".
    // One with none of the three traits shows "damage".
    return Icon(bullet.IsAntiAircraft() ? "air"
                : bullet.IsArmorBreak() ? "armour"
                : bullet.IsAntiShield() ? "shield"
                                        : "damage");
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

struct Medals {
    OrderedMap<GameEffectType, ContentPictures::Medal> byEffect;
    Medals() {
        // The file has to be there, as value() offers no fallback for a failed read.
        ReadText(ReadFile(Folders::Content() / "ui/medals.json").value(), byEffect, "ui/medals.json");
    }
};
static ProcessState<Medals> medals;

const ContentPictures::Medal& ContentPictures::Of(const SkillData& skill) {
    static const Medal plain;
    // Only the first effect counts. A skill without effects and one whose first effect has no
    // entry both end with a null pointer and so share the plain medal. The result refers to a
    // shared object, not to a copy.
    const Medal* found =
        skill.effects.empty() ? nullptr : medals->byEffect.Find(skill.effects[0]->gameEffectType);
    return found ? *found : plain;
}

}  // namespace keepfront
