#include "game/data/player/HeroData.h"

namespace keepfront {

void HeroData::Complete(const JsonReader& entry) {
    heroNameLocString.SetDefault("Heroes." + name + ".name");
    // All heroes of a faction call the player the same.
    heroAddressTitleLocString.SetDefault("Factions." + factionType + ".address");
    if (heroIllustrationSprite.empty()) heroIllustrationSprite = name;
    if (heroPortraitSprite.empty()) heroPortraitSprite = name;
    UnlockableConditionData::Name(gameplayUnlockConditions, name);
    if (factionType.empty()) entry.Mistake("no factionType");
}

}  // namespace keepfront
