/*
 * Follows the conditions of one achievement and decides when it is complete. The constructor hooks
 * itself into each condition; progress then goes out as a signal, while fulfilment leads to a
 * check of all conditions together and to the owner's callback. Once isComplete is set it stays
 * set.
 */
#include "game/meta/achievements/Achievement.h"

namespace keepfront {

// A condition may be fulfilled as it begins to listen, and complete the achievement at once.
Achievement::Achievement(const AchievementData& data, OnAchievementComplete onAchievementComplete,
                         bool isComplete)
    : data(data), onAchievementComplete(std::move(onAchievementComplete)), isComplete(isComplete) {
    for (auto& condition : data.triggers) {
        // Both callbacks hold this, so the achievement must stay at its address while its
        // conditions listen.
        condition->OnProgressUpdated = [this](auto& from, auto& progress) {
            OnConditionProgress(from, progress);
        };
        condition->OnContextTriggered = [this](auto&) { OnConditionFulfilled(); };
        // Comes after the callbacks are set, since a condition may report from within this call.
        condition->Initialize();
        // Asks the member, not the parameter of the same name, because Initialize may just have
        // completed the achievement.
        if (this->isComplete) condition->Dispose();
    }
}

void Achievement::ClearConditions() {
    for (auto& condition : data.triggers) condition->Dispose();
}

bool Achievement::DependenciesAreComplete() const {
    return std::ranges::all_of(dependencies, &Achievement::IsComplete);
}

bool Achievement::IsAchievementComplete() const {
    if (isComplete) return true;
    auto isFulfilled = [](auto& condition) { return condition->IsFulfilled(); };
    // With one condition fulfilled out of two, Aggregative says no and Permutative yes. Without
    // any conditions Aggregative says yes and Permutative no.
    switch (data.multiConditionOption) {
        case MultiConditionsOption::Aggregative:
            return std::ranges::all_of(data.triggers, isFulfilled);
        case MultiConditionsOption::Permutative:
            return std::ranges::any_of(data.triggers, isFulfilled);
    }
    throw std::logic_error(
        fmt::format("Unexpected MultiConditionsOption {0}", static_cast<int32_t>(data.multiConditionOption)));
}

std::vector<ContextTriggerProgress> Achievement::GetConditionsProgress() const {
    std::vector<ContextTriggerProgress> progress;
    for (auto& condition : data.triggers) progress.push_back(condition->GetProgress());
    return progress;
}

void Achievement::OnConditionProgress(const ContextTriggerData& condition,
                                      const ContextTriggerProgress& progress) {
    if (isComplete || !DependenciesAreComplete()) return;
    // Finds the condition by its address; its place in the list is the number that receivers get.
    auto place = std::ranges::find(data.triggers, &condition, &std::unique_ptr<ContextTriggerData>::get);
    Signal<AchievementEvent::AchievementProgress>::Send(
        this, static_cast<int32_t>(place - data.triggers.begin()), progress);
}

void Achievement::OnConditionFulfilled() {
    if (!IsAchievementComplete()) return;
    // Set before the callback, so that whoever is called already sees the achievement as complete.
    isComplete = true;
    if (onAchievementComplete) onAchievementComplete(*this);
}

}  // namespace keepfront
