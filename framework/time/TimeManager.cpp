/*
 * Works out the current time from the server's last answer plus what a stopwatch has counted
 * since, and falls back to the device's clock. A pause notes the time reached and drops the
 * answer; on resuming the server is asked again, and its answer sets the new base and reports how
 * long the program was away.
 */
#include "framework/time/TimeManager.h"

#include "engine/core/Time.h"
#include "framework/messaging/ApplicationStateMonitor.h"

namespace keepfront {

void TimeManager::OnInitialize() { MessageRelay::Register<ApplicationStateEvent>(this); }

void TimeManager::DestroySingleton() {
    MessageRelay::UnregisterFromAll(this);
    BaseSingleton::DestroySingleton();
}

DateTime TimeManager::CurrentTime() {
    TimeManager& manager = Instance();
    if (!manager.server || !manager.server->IsLoggedIn()) return Time::Utc();
    // Logged in but without an answer, as after a pause, the device's clock steps in.
    return manager.GetDateTimeFromLastServerTimePlusElapsed().value_or(Time::Utc());
}

TimeSpan TimeManager::GetTimeDifferenceToNow(DateTime time) {
    return {std::abs((time - CurrentTime()).ticks)};
}

void TimeManager::CountTimeAdvance(float seconds) {
    // Counts just the surplus: 2 seconds at a scale of 3 add 3 * 2 - 2 = 4 seconds, and a scale of
    // 1 adds nothing.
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
    // CurrentTime needs the new base, so this comes after the two lines above. The exchange
    // empties offlineTime, so one absence is reported once.
    if (offlineTime) onReturn(CurrentTime() - *std::exchange(offlineTime, {}));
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
    // Must be read before serverTime is emptied. A second pause before any answer keeps the first
    // moment, so the absence counts from there.
    if (!offlineTime) offlineTime = GetDateTimeFromLastServerTimePlusElapsed();
    serverTime = {};
}

void TimeManager::RequestDateTime() {
    if (!server) return;
    server->CheckConnection([this] {
        // The connection may come much later, and the player may have logged out by then.
        if (!server->IsLoggedIn()) return;
        server->RequestCurrentTime(AMOUNT_OF_RETRIES, [this](auto time) { SetServerDateTime(time); });
    });
}

}  // namespace keepfront
