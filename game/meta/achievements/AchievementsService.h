#pragma once

#include "engine/core/Ordered.h"
#include "framework/services/IService.h"
#include "game/meta/achievements/Achievement.h"

#include <optional>

namespace keepfront {

class AchievementsSaveComponent;

// A store or platform that lists the player's achievements, too.
struct IAchievementFeeder : IDependency {
    virtual void Initialize() = 0;
    virtual void SendAchievementComplete(const Achievement& achievement, DateTime completedTimeStamp) = 0;
    virtual void SendAchievementProgress(const Achievement& achievement, int32_t variableId,
                                         const ContextTriggerProgress& progress) = 0;
};

struct ITelemetryFeeder : IDependency {
    virtual void SendAchievementComplete(const std::string& id) = 0;
};

// Into the journal of events.
struct TelemetryFeeder final : ITelemetryFeeder {
    void SendAchievementComplete(const std::string& id) override;
};

// All achievements. Each is completed once: it is saved first, then everybody hears of it.
class AchievementsService final : public IService, public IMessageObserver {
public:
    // Takes feeders and a telemetry feeder, in any order.
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

    std::vector<Achievement*> GetAllAchievements() const;
    std::vector<Achievement*> GetActiveAchievements() const;  // those that the player may see
    Achievement* GetAchievementFromId(const std::string& id) const;
    std::optional<DateTime> GetDateObtained(const std::string& id) const;
    std::vector<ContextTriggerProgress> GetAchievementProgress(const std::string& id) const;

private:
    OrderedMap<std::string, std::unique_ptr<Achievement>> achievements;
    AchievementsSaveComponent* saveComponent = nullptr;
    std::vector<std::shared_ptr<IAchievementFeeder>> feederInterfaceList;
    std::shared_ptr<ITelemetryFeeder> telemetryFeeder;

    void InitializeAchievements();
    void OnAchievementComplete(Achievement& achievement);
};

}  // namespace keepfront
