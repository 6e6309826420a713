#pragma once

#include "engine/core/Texts.h"
#include "framework/data/ManagedSubData.h"
#include "framework/triggers/ContextTriggerData.h"
#include "game/data/ContentRef.h"

namespace keepfront {

ENUM(AchievementCategory, Commander, Codex, Difficulty, Challenges, CommanderChallenges)

// A goal for all runs together.
class AchievementData : public ManagedSubData {
public:
    std::string telemetryName;     // in the journal of events
    std::string icon = "confirm";  // an icon, or the id of a hero or a building
    LocalizedString nameLocId, descriptionLocId;
    MultiConditionsOption multiConditionOption = MultiConditionsOption::Aggregative;
    std::vector<std::unique_ptr<ContextTriggerData>> triggers;  // they keep the player's progress, too
    std::vector<ContentRef<AchievementData>> achievementsMustBeComplete;
    bool hidden = false;  // until it is complete
    AchievementCategory category = AchievementCategory::Commander;
    int32_t customOrder = 0;
    bool active = true;
    FIELDS(telemetryName, icon, nameLocId, descriptionLocId, multiConditionOption, triggers,
           achievementsMustBeComplete, hidden, category, customOrder, active)

    bool IsOfHeroes() const {
        return category == AchievementCategory::Commander ||
               category == AchievementCategory::CommanderChallenges;
    }

    void Complete(const JsonReader& entry);
};

}  // namespace keepfront
