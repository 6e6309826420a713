#pragma once

#include "game/data/BlueprintSettingsData.h"
#include "game/data/ContentRef.h"

namespace keepfront {

class SkillData;

// How doctrines are drawn.
struct DoctrineSettingsData : RaritySettings {
    float tbWeightMultiplier = 3;  // of doctrines that belong to a tower: their ids begin with TB
    std::vector<ContentRef<SkillData>> expertSkills;  // the challenges of the hardest run
    std::vector<ContentRef<SkillData>> forcedOrder;   // offered first, in this order
    FIELDS(maximumRarityWeight, tbWeightMultiplier, rarities, expertSkills, forcedOrder)
};

}  // namespace keepfront
