/*
 * Builds an achievement for each active entry of the database and passes on what happens to it. A
 * completion arrives through the achievement's callback, is written to the save component and then
 * goes to the signal, the telemetry and the feeders. Progress arrives as a signal and goes to the
 * feeders only. Initialize gathers the receivers before it creates any achievement, as one may
 * complete while it is being constructed.
 */
#include "game/meta/achievements/AchievementsService.h"

#include "engine/core/Log.h"
#include "framework/save/SaveSystem.h"
#include "game/data/signals/AnalyticsEventType.h"
#include "game/meta/achievements/AchievementsSaveComponent.h"

namespace keepfront {

void TelemetryFeeder::SendAchievementComplete(const std::string& id) {
    AnalyticsMessages::Send(AnalyticsEventType::Gameplay, AnalyticsEventNames::ACHIEVEMENT_UNLOCKED, id);
}

Routine AchievementsService::Initialize(const Dependencies& dependencies) {
    for (const auto& dependency : dependencies) {
        if (auto feeder = std::dynamic_pointer_cast<IAchievementFeeder>(dependency)) {
            feederInterfaceList.push_back(feeder);
            feeder->Initialize();
        } else if (auto telemetry = std::dynamic_pointer_cast<ITelemetryFeeder>(dependency)) {
            telemetryFeeder = telemetry;
        }
    }
    // Needed before the achievements are built, which ask it whether they are already complete.
    saveComponent = SaveSystem::GetComponent<AchievementsSaveComponent>();
    MessageRelay::Register<AchievementEvent>(this);
    InitializeAchievements();
    co_return;
}

void AchievementsService::InitializeAchievements() {
    for (const AchievementData* data : Database::All<AchievementData>()) {
        if (!data->active) continue;
        achievements.Add(data->uniqueID, std::make_unique<Achievement>(
                                             *data, [this](Achievement& one) { OnAchievementComplete(one); },
                                             saveComponent->IsComplete(data->uniqueID)));
    }
    // A second pass, because an achievement may depend on one that comes later in the database.
    for (auto& [id, achievement] : achievements) {
        for (const auto& needed : achievement->Data().achievementsMustBeComplete)
            achievement->AddDependency(*achievements.At(needed));
    }
}

void AchievementsService::Dispose() {
    MessageRelay::Unregister<AchievementEvent>(this);
    // The conditions belong to the achievement data, not to this service, and their callbacks
    // would otherwise still lead here.
    for (auto& [id, achievement] : achievements) achievement->ClearConditions();
}

// May run from within an achievement's constructor, before it is in the map, so it works with the
// reference and doesn't look the achievement up.
void AchievementsService::OnAchievementComplete(Achievement& achievement) {
    const std::string& id = achievement.UniqueID();
    // Fulfilled conditions may report again; the saved record keeps a completion from being
    // announced twice.
    if (saveComponent->IsComplete(id)) return;
    // Must come before the feeders are told, as they are given the date that is stored here.
    saveComponent->SetComplete(id);
    achievement.ClearConditions();
    Signal<AchievementEvent::AchievementComplete>::Send(&achievement);
    if (telemetryFeeder) telemetryFeeder->SendAchievementComplete(achievement.Data().telemetryName);
    for (auto& feeder : feederInterfaceList)
        feeder->SendAchievementComplete(achievement, saveComponent->GetCompletionDate(id));
}

void AchievementsService::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (message != AchievementEvent::AchievementProgress) return;
    auto [achievement, condition, progress] = Signal<AchievementEvent::AchievementProgress>::Read(data);
    for (auto& feeder : feederInterfaceList)
        feeder->SendAchievementProgress(*achievement, condition, progress);
}

std::vector<Achievement*> AchievementsService::GetAllAchievements() const {
    std::vector<Achievement*> all;
    for (auto& [id, achievement] : achievements) all.push_back(achievement.get());
    return all;
}

std::vector<Achievement*> AchievementsService::GetActiveAchievements() const {
    std::vector<Achievement*> active = GetAllAchievements();
    // A hidden achievement is left out until it is complete, and any other until all its
    // dependencies are.
    std::erase_if(active, [](auto* one) { return !one->DependenciesAreComplete() || one->IsHidden(); });
    return active;
}

Achievement* AchievementsService::GetAchievementFromId(const std::string& id) const {
    auto* found = achievements.Find(id);
    // Null for an unknown id, and also for an achievement that isn't active.
    return found ? found->get() : nullptr;
}

std::optional<DateTime> AchievementsService::GetDateObtained(const std::string& id) const {
    if (!saveComponent->IsComplete(id)) return {};
    return saveComponent->GetCompletionDate(id);
}

std::vector<ContextTriggerProgress> AchievementsService::GetAchievementProgress(const std::string& id) const {
    // The id must be that of an active achievement; there is no null check as in
    // GetAchievementFromId.
    return achievements.At(id)->GetConditionsProgress();
}

}  // namespace keepfront
