/*
 * Describes a hero as read from the content: texts, pictures, faction, first skills and what opens
 * him. Complete fills the gaps from the hero's id and faction.
 */
#pragma once

#include "framework/data/ManagedSubData.h"
#include "game/data/player/UnlockableConditionData.h"

namespace keepfront {

class FactionData;

// Who leads an expedition, and what he brings.
class HeroData : public ManagedSubData {
public:
    LocalizedString heroNameLocString;
    LocalizedString heroAddressTitleLocString;  // how he calls the player
    // Left empty, both become the hero's id.
    std::string heroIllustrationSprite, heroPortraitSprite;
    ContentRef<FactionData> factionType;
    std::vector<ContentRef<SkillData>> startingSkills;
    // One without a uniqueID is named after the hero and its place: the second of F1H01 is
    // F1H01_2.
    std::vector<UnlockableConditionData> gameplayUnlockConditions;
    FIELDS(heroNameLocString, heroAddressTitleLocString, heroIllustrationSprite, heroPortraitSprite,
           factionType, startingSkills, gameplayUnlockConditions)

    static const HeroData& ResourceLoad(const std::string& id) { return Database::Get<HeroData>(id); }

    void Complete(const JsonReader& entry);
};

}  // namespace keepfront
