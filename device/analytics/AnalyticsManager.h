#pragma once

#include "device/analytics/EventJournal.h"
#include "device/analytics/TowerReport.h"
#include "engine/core/Log.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/util/MonoSingleton.h"
#include "game/data/signals/AnalyticsEventType.h"

#include <atomic>

namespace keepfront {

class AnalyticsSaveComponent;

// Keeps the journal of what the player does, and counts his sessions, days, waves and games.
class AnalyticsManager : public MonoSingleton<AnalyticsManager>, public IMessageObserver {
public:
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

    void AddNewlyPlacedBuilding(BuildingEntity& building) { towers.Add(building); }
    void UpdateCurrentEnemiesThreat(int32_t roundIndex);
    void UpdateGameCount();
    void UpdateGameCountToFtue();
    void IncrementWaveCount();
    void DispatchEndOfWaveEvent();
    void DispatchEndOfGameEvent();
    void DispatchFtueStepEvent(const std::string& step);
    void DispatchSkipTutorialEvent();
    void DispatchJoinDiscordEvent();
    void RecordMilestone(const std::string& token) { journal.Record({"Milestone", {{"token", token}}}); }
    static std::string GetCurrentGameSeed();

protected:
    void OnInitialize() override;
    void OnUpdate() override { TakeFigures(); }  // the player may have changed the speed
    void OnDestroy() override;

private:
    AnalyticsSaveComponent* analyticsSaveComponent = nullptr;
    EventJournal journal;
    DateTime previousCurrentTime;
    bool areEventsFlushed = false;  // until the window has the focus again
    Subscription errors = 0;

    TowerReport towers;
    std::string currentEnemySwarms;

    // What every event tells. Errors come from any thread: for them the figures are kept here.
    std::string environment, deviceModel, deviceBrand;
    struct Figures {
        std::atomic<int32_t> totalPlaytime, dayCount, sessionCount, waveCount, gameCount, gameSpeed;
    } figures;

    using Parameters = decltype(JournalEvent::parameters);
    void Record(const std::string& name, Parameters own = {});
    void Count(int32_t& counter, int32_t value);
    void TakeFigures();
    void ListenToReports();
    void OnLogLine(LogKind kind, const std::string& line);
    void OnAnalyticsMessage(AnalyticsEventType type, const std::vector<Boxed>& data);
    void UpdateDayCount();
    void UpdateSessionCount();
    void UpdateTotalPlayTime();
    void Flush();
    Parameters DescribeRun(bool isOver);
};

}  // namespace keepfront
