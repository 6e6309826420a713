#pragma once

#include "engine/core/Event.h"
#include "game/data/ContentRef.h"
#include "game/data/effects/GameEffectValue.h"
#include "game/data/settings/BlueprintSettingsData.h"

#include <memory>
#include <vector>

namespace keepfront {

class SkillData;

// How doctrines are drawn. Game effects may favour those of towers, and force a choice.
class DoctrineSettingsData : public RaritySettings {
public:
    float tbWeightMultiplier = 3;  // of doctrines that belong to a tower: their ids begin with TB
    std::vector<ContentRef<SkillData>> expertSkills;  // the challenges of the hardest run
    std::vector<ContentRef<SkillData>> forcedOrder;   // offered first, in this order
    FIELDS(maximumRarityWeight, tbWeightMultiplier, rarities, expertSkills, forcedOrder)

    Event<> onForcedOrderChange;

    DoctrineSettingsData();
    ~DoctrineSettingsData();

    // With the effects in force. From the first call on they reach the multiplier by themselves,
    float TbWeightMultiplier();
    // until this takes it back to its start.
    void ClearLocalValues();

private:
    struct Live;
    std::unique_ptr<Live> live;
};

}  // namespace keepfront
