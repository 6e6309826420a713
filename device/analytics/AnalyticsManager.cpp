/*
 * Turns log errors, relayed messages and run reports into journal events, and keeps the saved
 * counters that go with them. Events made through Record carry the device and a copy of the
 * counters, the figures, which are atomic since an error may come from another thread. Count
 * writes a saved counter, marks the save as changed and copies the figures anew, so a counter has
 * to be updated before the event that should tell it. Events gather in the journal, which writes
 * nothing until all services are initialized.
 */
#include "device/analytics/AnalyticsManager.h"

#include "device/analytics/AnalyticsSaveComponent.h"
#include "engine/platform/Device.h"
#include "framework/messaging/ApplicationStateMonitor.h"
#include "framework/save/SaveSystem.h"
#include "framework/services/ServicesInitializer.h"
#include "game/data/signals/RunReports.h"
#include "game/entities/EntityManager.h"

namespace keepfront {

COMPONENT(AnalyticsManager)

#ifdef KEEPFRONT_DEBUG
static constexpr const char* Environment = "Development";
#else
static constexpr const char* Environment = "Production";
#endif

// Gives a reference into the save data itself: a write through it changes the saved counter and
// needs SetDirty, which Count calls.
static AnalyticsSaveData& Counters(AnalyticsSaveComponent* component) { return component->SaveData(); }

void AnalyticsManager::OnInitialize() {
    deviceModel = Device::Model();
    deviceBrand = Device::Brand();
    analyticsSaveComponent = SaveSystem::GetComponent<AnalyticsSaveComponent>();
    MessageRelay::Register<ServicesEvent, ApplicationStateEvent, AnalyticsEventType>(this);
    previousCurrentTime = TimeManager::CurrentTime();
    // The figures and the device strings are filled before the log is listened to, since an error
    // may reach Record as soon as the next statement has run.
    TakeFigures();
    errors = Log::OnLine().Add(
        [this](LogKind kind, const std::string& line, const Object*) { OnLogLine(kind, line); });
    ListenToReports();
    Flush();
}

void AnalyticsManager::OnDestroy() {
    MessageRelay::UnregisterFromAll(this);
    Log::OnLine().Remove(errors);
    // Goes to the journal directly: Flush() would do nothing if it had already written since the
    // window last had the focus.
    journal.Flush();
}

void AnalyticsManager::ListenToReports() {
    RunReports& reports = RunReports::Instance();
    reports.onBuildingPlaced.Add(this,
                                 [this](BuildingEntity& building) { AddNewlyPlacedBuilding(building); });
    // A tutorial sets the game count back to 0 and another run adds 1, so a tutorial and two runs
    // after it give 2.
    reports.onRunSetUp.Add(
        this, [this](bool isTutorial) { isTutorial ? UpdateGameCountToFtue() : UpdateGameCount(); });
    reports.onThreatsEvaluated.Add(this, [this](int32_t round) { UpdateCurrentEnemiesThreat(round); });
    // The wave is counted first, so that EndOfWave tells the raised count.
    reports.onRoundOpened.Add(this, [this] {
        IncrementWaveCount();
        DispatchEndOfWaveEvent();
    });
    reports.onGameOver.Add(this, [this] { DispatchEndOfGameEvent(); });
    reports.onTutorialStep.Add(this, [this](const std::string& step) { DispatchFtueStepEvent(step); });
    reports.onTutorialSkipped.Add(this, [this] { DispatchSkipTutorialEvent(); });
    reports.onChatServerOpened.Add(this, [this] { DispatchJoinDiscordEvent(); });
}

// -- events --------------------------------------------------------------------------------

// Reads only what any thread may read.
void AnalyticsManager::Record(const std::string& name, Parameters own) {
    JournalEvent event{name,
                       {{"environment", Environment},
                        {"deviceModel", deviceModel},
                        {"deviceBrand", deviceBrand},
                        {"totalPlaytime", figures.totalPlaytime.load()},
                        {"dayCount", figures.dayCount.load()},
                        {"sessionCount", figures.sessionCount.load()},
                        {"waveCount", figures.waveCount.load()},
                        {"GameCount", figures.gameCount.load()},
                        {"GameSpeed", figures.gameSpeed.load()}}};
    // What belongs to this event alone comes after the nine shared parameters. A name used twice
    // would replace the shared value in the journal's line.
    std::ranges::move(own, std::back_inserter(event.parameters));
    journal.Record(event);
}

void AnalyticsManager::OnLogLine(LogKind kind, const std::string& line) {
    if (kind == LogKind::Error) Record(AnalyticsEventNames::GAME_ERROR, {{"ErrorDetails", line}});
}

void AnalyticsManager::DispatchFtueStepEvent(const std::string& step) {
    UpdateTotalPlayTime();
    Record(AnalyticsEventNames::TUTO_STEP_COMPLETED, {{"TutoStepId", step}});
}

// Straight to the journal, so these two events carry none of the shared parameters.
void AnalyticsManager::DispatchSkipTutorialEvent() { journal.Record({"HasSkippedTutorial", {}}); }
void AnalyticsManager::DispatchJoinDiscordEvent() { journal.Record({"JoinDiscord", {}}); }

// The type decides whether the content is told and under which name; for gameplay the event's name
// decides too. A type not listed here leaves no event.
void AnalyticsManager::OnAnalyticsMessage(AnalyticsEventType type, const std::vector<Boxed>& data) {
    const auto [name, content] = AnalyticsMessages::Read(data);
    if (type == AnalyticsEventType::LoadingScreen) {
        Record(name);
    } else if (type == AnalyticsEventType::Popups) {
        Record(name, {{"PopupResult", content}});
    } else if (type == AnalyticsEventType::Gameplay) {
        if (name == AnalyticsEventNames::HERO_UNLOCKED) {
            Record(name, {{"HeroType", content}});
        } else if (name == AnalyticsEventNames::ACHIEVEMENT_UNLOCKED) {
            Record(name, {{"AchievementID", content}});
        } else {
            Record(name);
        }
    }
}

void AnalyticsManager::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (auto type = message.As<AnalyticsEventType>()) {
        OnAnalyticsMessage(*type, data);
    } else if (message == ServicesEvent::OnAllServicesInitialized) {
        journal.StartDataCollection();
        // The day is compared with the start of the last session, which UpdateSessionCount
        // overwrites. The other way round, now would be compared with now.
        UpdateDayCount();
        UpdateSessionCount();
    } else if (message == ApplicationStateEvent::ApplicationFocusGained) {
        areEventsFlushed = false;
    } else if (message == ApplicationStateEvent::ApplicationFocusLost) {
        UpdateTotalPlayTime();
        Flush();
    } else if (message == ApplicationStateEvent::ApplicationQuit) {
        // Count only calls SetDirty; at quitting, a save is requested outright.
        analyticsSaveComponent->RequestSave();
        Flush();
    }
}

void AnalyticsManager::Flush() {
    // Writes once and then stays quiet until the focus returns, so losing the focus and then
    // quitting write one time.
    if (!std::exchange(areEventsFlushed, true)) journal.Flush();
}

// -- counters ------------------------------------------------------------------------------

void AnalyticsManager::TakeFigures() {
    const AnalyticsSaveData& counters = Counters(analyticsSaveComponent);
    figures.totalPlaytime = counters.totalPlaytime;
    figures.dayCount = counters.dayCount;
    figures.sessionCount = counters.sessionCount;
    figures.waveCount = counters.waveCount;
    figures.gameCount = counters.gameCount;
    // The index counts from 0 and the event from 1: index 2 is told as 3. Without an EntityManager
    // the speed is 1.
    figures.gameSpeed =
        EntityManager::IsInstanceNull() ? 1 : EntityManager::Instance()->SpeedMultiplierIndex() + 1;
}

// Expects a reference into the save data, for TakeFigures copies from there; a counter kept
// elsewhere would never reach the events.
void AnalyticsManager::Count(int32_t& counter, int32_t value) {
    counter = value;
    analyticsSaveComponent->SetDirty();
    TakeFigures();
}

void AnalyticsManager::UpdateDayCount() {
    AnalyticsSaveData& counters = Counters(analyticsSaveComponent);
    double days = (TimeManager::CurrentTime().Date() - counters.lastSessionStarted.Date()).Days();
    // A count of 0 means that no day has been counted yet, so the first session counts one
    // whatever the dates say.
    if (counters.dayCount == 0 || days > 1) Count(counters.dayCount, counters.dayCount + 1);
}

void AnalyticsManager::UpdateSessionCount() {
    AnalyticsSaveData& counters = Counters(analyticsSaveComponent);
    counters.lastSessionStarted = TimeManager::CurrentTime();
    Count(counters.sessionCount, counters.sessionCount + 1);
}

void AnalyticsManager::UpdateTotalPlayTime() {
    DateTime now = TimeManager::CurrentTime();
    // Takes the time since the last call and moves the mark to now, so that no stretch is counted
    // twice. The cast below cuts to whole seconds: 59.9 adds 59.
    double seconds = (now - std::exchange(previousCurrentTime, now)).Seconds();
    int32_t& total = Counters(analyticsSaveComponent).totalPlaytime;
    Count(total, total + static_cast<int32_t>(seconds));
}

void AnalyticsManager::IncrementWaveCount() {
    int32_t& waves = Counters(analyticsSaveComponent).waveCount;
    Count(waves, waves + 1);
}

void AnalyticsManager::UpdateGameCount() {
    int32_t& games = Counters(analyticsSaveComponent).gameCount;
    Count(games, games + 1);
}

void AnalyticsManager::UpdateGameCountToFtue() { Count(Counters(analyticsSaveComponent).gameCount, 0); }

}  // namespace keepfront
