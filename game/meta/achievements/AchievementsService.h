#pragma once

#include "engine/core/Ordered.h"
#include "framework/localization/LocalizedText.h"
#include "framework/services/IService.h"
#include "framework/triggers/ContextTriggersLocalizationData.h"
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
    // Takes feeders, a telemetry feeder, and the texts of conditions, in any order.
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

    std::vector<Achievement*> GetAllAchievements() const;
    std::vector<Achievement*> GetActiveAchievements() const;  // those that the player may see
    Achievement* GetAchievementFromId(const std::string& id) const;
    std::optional<DateTime> GetDateObtained(const std::string& id) const;
    std::vector<ContextTriggerProgress> GetAchievementProgress(const std::string& id) const;

    // The conditions in words; nothing without texts for them.
    std::string GetAchievementText(const AchievementData& data, int32_t targetId) const;
    std::string GetAchievementTextSpecificCondition(const AchievementData& data, size_t conditionIndex,
                                                    int32_t targetId) const;
    // The same, on a text that follows the language.
    void SetTextFromAchievement(LocalizedText& localizedText, const AchievementData& data,
                                int32_t targetId) const;

private:
    OrderedMap<std::string, std::unique_ptr<Achievement>> achievements;
    std::shared_ptr<ContextTriggersLocalizationData> localizationData;
    AchievementsSaveComponent* saveComponent = nullptr;
    std::vector<std::shared_ptr<IAchievementFeeder>> feederInterfaceList;
    std::shared_ptr<ITelemetryFeeder> telemetryFeeder;

    void InitializeAchievements();
    void OnAchievementComplete(Achievement& achievement);
};

}  // namespace keepfront
