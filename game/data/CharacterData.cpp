/*
 * Derives from a character's name what its JSON entry may leave out, and looks up enemies and
 * their traits. Complete runs once the entry has been read.
 */
#include "game/data/CharacterData.h"

namespace keepfront {

const CharacterData& CharacterData::ResourceLoadEnemy(const std::string& id) {
    return Database::Get<CharacterData>(id);
}

bool CharacterData::HasPackTactics() const {
    return std::ranges::any_of(defaultUpgrade.effects, [](auto& effect) {
        return effect->IsScaleEffect() && effect->ScaleEffect()->scaleType == ScaleType::ByDistinctPathFromHQ;
    });
}

void CharacterData::Complete(const JsonReader&) {
    const std::string table = "Characters." + name;
    characterNameLocString.SetDefault(table + ".name");
    characterDescriptionLocString.SetDefault(table + ".description");
    if (isEnemy) characterHintLocString.SetDefault(table + ".hint");
    if (characterIcon.empty()) characterIcon = name;
    if (defaultUpgrade.effects.empty()) return;
    // The upgrade borrows the keys and the icon settled above, so this comes last. A character
    // "Orc" without an icon gets the icon "Orc", and so does its upgrade if that has effects but
    // no sprite.
    defaultUpgrade.title.SetDefault(characterNameLocString.key);
    defaultUpgrade.description.SetDefault(characterDescriptionLocString.key);
    if (defaultUpgrade.iconSprite.empty()) defaultUpgrade.iconSprite = characterIcon;
}

}  // namespace keepfront
