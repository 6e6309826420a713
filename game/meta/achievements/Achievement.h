/*
 * Joins the fixed data of an achievement with its state for the player, and declares the signals
 * that tell of progress and completion. The object owns neither its data nor the achievements it
 * depends on, so both must outlive its use of them. Completion is reported through the callback
 * given to the constructor.
 */
#pragma once

#include "engine/core/Enum.h"
#include "framework/messaging/Signal.h"
#include "framework/triggers/ContextTriggerData.h"
#include "game/data/player/AchievementData.h"

namespace keepfront {

class Achievement;

ENUM(AchievementEvent, AchievementComplete, AchievementProgress)
SIGNAL(AchievementEvent::AchievementComplete, Achievement* achievement)
SIGNAL(AchievementEvent::AchievementProgress, Achievement* achievement, int32_t condition,
       ContextTriggerProgress progress)

// An achievement as it stands for this player.
class Achievement : public Object {
public:
    using OnAchievementComplete = std::function<void(Achievement&)>;

    Achievement(const AchievementData& data, OnAchievementComplete onAchievementComplete, bool isComplete);

    const AchievementData& Data() const { return data; }
    const std::string& UniqueID() const { return data.uniqueID; }
    const LocalizedString& NameLocID() const { return data.nameLocId; }
    bool IsComplete() const { return isComplete; }
    // A hidden achievement shows itself once it is complete.
    bool IsHidden() const { return !isComplete && data.hidden; }

    // The achievements without which this one isn't listed.
    const std::vector<Achievement*>& Dependencies() const { return dependencies; }
    void AddDependency(Achievement& dependency) { dependencies.push_back(&dependency); }
    // True when there are no dependencies.
    bool DependenciesAreComplete() const;

    // Whether its conditions hold now, or have once held together.
    bool IsAchievementComplete() const;
    // One entry for each trigger in the data's order, so an index here matches the condition
    // number in AchievementProgress.
    std::vector<ContextTriggerProgress> GetConditionsProgress() const;
    void ClearConditions();  // they stop listening

private:
    // A reference, not a copy: the conditions inside are the very ones that listen.
    const AchievementData& data;
    OnAchievementComplete onAchievementComplete;
    std::vector<Achievement*> dependencies;
    bool isComplete;

    void OnConditionProgress(const ContextTriggerData& condition, const ContextTriggerProgress& progress);
    void OnConditionFulfilled();
};

}  // namespace keepfront
