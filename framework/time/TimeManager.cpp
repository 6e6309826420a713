#include "framework/time/TimeManager.h"

#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "framework/messaging/ApplicationStateMonitor.h"
#include "framework/time/PauseSystem.h"

namespace keepfront {

class TimeManagerUpdater : public Component {
public:
    std::function<void()> onUpdate;

private:
    void OnUpdate() override {
        if (!PauseSystem::IsPaused()) onUpdate();
    }
};

void TimeManager::OnInitialize() {
    MessageRelay::Register<ApplicationStateEvent>(this);
    SceneObject* object = SceneObject::Create("TimeManagerUpdater");
    World::Survive(*object);
    object->Add<TimeManagerUpdater>()->onUpdate = [this] { TickTimers(Time::Delta()); };
    updater = object;
}

void TimeManager::DestroySingleton() {
    DestroyNow(updater);
    MessageRelay::UnregisterFromAll(this);
    BaseSingleton::DestroySingleton();
}

// -- the clock ------------------------------------------------------------------

DateTime TimeManager::CurrentTime() {
    TimeManager& manager = Instance();
    if (!manager.server || !manager.server->IsLoggedIn()) return Time::Utc();
    return manager.GetDateTimeFromLastServerTimePlusElapsed().value_or(Time::Utc());
}

TimeSpan TimeManager::GetTimeDifferenceToNow(DateTime time) {
    return {std::abs((time - CurrentTime()).ticks)};
}

void TimeManager::CountTimeAdvance(float seconds) {
    TimeTravel.ticks += TimeSpan::FromSeconds(TimeScale * seconds - seconds).ticks;
}

void TimeManager::SetServer(ITimeServer* server) {
    TimeManager& manager = Instance();
    manager.server = server;
    if (server && server->IsLoggedIn()) manager.SetServerDateTime(server->ServerTime());
}

void TimeManager::SetServerDateTime(std::optional<DateTime> time) {
    serverTime = time;
    serverTimeSince = Time::Stopwatch();
    UpdateTimersIfAppResumed();
}

std::optional<DateTime> TimeManager::GetDateTimeFromLastServerTimePlusElapsed() const {
    if (!serverTime) return {};
    return *serverTime + TimeSpan::FromSeconds((Time::Stopwatch() - serverTimeSince) * TimeScale);
}

void TimeManager::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == ApplicationStateEvent::ApplicationPaused) ApplicationPaused();
    if (message == ApplicationStateEvent::ApplicationResumed) RequestDateTime();
}

void TimeManager::ApplicationPaused() {
    if (!offlineTime) offlineTime = GetDateTimeFromLastServerTimePlusElapsed();
    serverTime = {};
}

void TimeManager::RequestDateTime() {
    if (!server) return;
    server->CheckConnection([this] {
        if (!server->IsLoggedIn()) return;
        server->RequestCurrentTime(AMOUNT_OF_RETRIES, [this](auto time) { SetServerDateTime(time); });
    });
}

// The timers catch up on the time in the background, in one step.
void TimeManager::UpdateTimersIfAppResumed() {
    if (!offlineTime) return;
    TimeSpan elapsed = CurrentTime() - *std::exchange(offlineTime, {});
    TickTimers(static_cast<float>(elapsed.Seconds()));
}

// -- timers -----------------------------------------------------------------------

static void MoveAll(auto& from, auto& to) {
    to.insert(to.end(), from.begin(), from.end());
    from.clear();
}

// By index: a callback may move a timer to another list.
static void Tick(const auto& timers, float seconds) {
    for (size_t i = 0; i < timers.size(); i++) {
        auto timer = timers[i];
        if (timer->IsRegistered()) timer->Tick(seconds);
    }
}

void TimeManager::TickTimers(float seconds, bool advance) {
    MoveAll(pendingRegisteredTimers, registeredTimers);
    MoveAll(pendingRegisteredPausableTimers, registeredPausableTimers);
    if (advance) {
        Tick(registeredTimers, seconds);
        if (!IsGlobalPaused()) Tick(registeredPausableTimers, seconds);
    }
    ClearUnregisteredTimers();
}

void TimeManager::TickTimersByCheat(float seconds) {
    if (seconds >= 0) TickTimers(seconds, false);
}

void TimeManager::ClearUnregisteredTimers() {
    auto isOut = [](const auto& timer) { return !timer->IsRegistered(); };
    std::erase_if(registeredTimers, isOut);
    std::erase_if(registeredPausableTimers, isOut);
}

static bool Holds(const auto& timers, const auto& timer) {
    return std::ranges::find(timers, timer) != timers.end();
}

void TimeManager::RegisterTimer(std::shared_ptr<ITimer> timer) {
    timer->SetRegistered();
    // One that is restarted before it was taken out must not count twice.
    if (Holds(registeredTimers, timer) || Holds(registeredPausableTimers, timer)) return;
    pendingRegisteredTimers.push_back(std::move(timer));
}

void TimeManager::UnregisterTimer(const std::shared_ptr<ITimer>& timer) {
    timer->SetUnregistered();
    std::erase(pendingRegisteredTimers, timer);
    std::erase(pendingRegisteredPausableTimers, timer);
}

void TimeManager::SetTimerGlobalPausable(const std::shared_ptr<ITimer>& timer) {
    if (std::erase(registeredTimers, timer)) {
        registeredPausableTimers.push_back(timer);
    } else if (std::erase(pendingRegisteredTimers, timer)) {
        pendingRegisteredPausableTimers.push_back(timer);
    }
}

void TimeManager::Reset() {
    if (IsGlobalPaused()) ResumeGlobalPause();
    ClearUnregisteredTimers();
}

}  // namespace keepfront
