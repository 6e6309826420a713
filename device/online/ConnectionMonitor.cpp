/*
 * Pings a single address per check and turns the outcome into messages about gained and lost
 * connections. Watch repeats Check until it is stopped, and RequestCheckForInternetConnection can
 * start one in between; both leave their result in hasInternetConnection. UpdateConnectionState
 * then compares that with the state before, sends a message on a change and chooses the address by
 * urlIndex.
 */
#include "device/online/ConnectionMonitor.h"

#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/Time.h"
#include "engine/platform/Ping.h"
#include "framework/util/ActionExtensions.h"

namespace keepfront {

void ConnectionMonitor::OnInitialize() {
    // Fills the address list, which Check indexes without a test, so it has to come before the
    // watching starts.
    Debug_SetDebugMode(DebugMode::Off);
    MessageRelay::Register<ConnectionEvent>(this);
    watching = Routines::Start(Watch());
}

void ConnectionMonitor::DestroySingleton() {
    watching.Stop();
    MessageRelay::UnregisterFromAll(this);
    BaseSingleton::DestroySingleton();
}

void ConnectionMonitor::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == ConnectionEvent::RequestReconnect) RequestCheckForInternetConnection();
}

void ConnectionMonitor::Debug_SetDebugMode(DebugMode mode) {
    using Data = ConnectionMonitorData;
    constexpr struct {
        size_t silentAddresses;
        float secondsToWait;
    } modes[] = {{0, Data::DEFAULT_SECONDS_TO_WAIT},
                 {0, Data::DEBUG_SECONDS_TO_WAIT},
                 {3, Data::DEBUG_SECONDS_TO_WAIT},
                 {12, Data::DEBUG_SECONDS_TO_WAIT},
                 {12, Data::DEBUG_SECONDS_TO_WAIT_ALT}};
    // The rows stand in the order of DebugMode, so a new mode needs its row at the same place.
    const auto& chosen = modes[static_cast<size_t>(mode)];
    Data data;
    // Read anew on each change of mode, so silent entries of an earlier mode don't pile up.
    ReadText(ReadContent("connection.json"), data, "connection.json");
    debugMode = mode;
    addressesToCheck = std::move(data.ADDRESSES);
    // At least one entry remains, because urlIndex is taken modulo the size. Two addresses with
    // ShortDisconnectsFastCycling give 2 + 3 = 5 entries, three of them silent.
    addressesToCheck.resize(std::max<size_t>(addressesToCheck.size() + chosen.silentAddresses, 1));
    secondsToWait = chosen.secondsToWait;
    urlIndex = 0;
}

Routine ConnectionMonitor::Watch() {
    while (true) {
        co_await Check();
        bool isConnected = GetLastInternetConnectionCheckResult();
        co_await Seconds(isConnected ? secondsToWait : ConnectionMonitorData::CONNECTION_LOST_CHECK_TIME);
    }
}

void ConnectionMonitor::RequestCheckForInternetConnection(std::function<void()> done) {
    onExternalCheckDoneAction.push_back(std::move(done));
    if (!isCheckingInternet) Routines::Start(Check());
}

Routine ConnectionMonitor::Check() {
    isCheckingInternet = true;
    const Ping ping(addressesToCheck[urlIndex]);
    float elapsed = 0;
    do {
        elapsed += Time::Delta();
        co_await NextFrame{};
        hasInternetConnection = ping.IsDone();
    } while (!hasInternetConnection && elapsed <= ConnectionMonitorData::PING_TIMEOUT_SECONDS);
    isCheckingInternet = false;
    UpdateConnectionState();
    // The list is emptied before the calls, so a callback that asks again is added to the new list
    // and not to the one being walked.
    for (auto& done : std::exchange(onExternalCheckDoneAction, {})) SafeInvoke(done);
}

bool ConnectionMonitor::GetLastInternetConnectionCheckResult() {
    UpdateConnectionState();
    return hasInternetConnection;
}

// Where nobody answers, the next address gets its turn.
void ConnectionMonitor::UpdateConnectionState() {
    if (!hasInternetConnection || debugMode != DebugMode::Off)
        urlIndex = (urlIndex + 1) % addressesToCheck.size();
    // Both flags begin as false: a first check without an answer sends nothing, a first answer
    // sends ConnectionEstablished.
    if (std::exchange(hadInternetConnectionPreviously, hasInternetConnection) != hasInternetConnection)
        MessageRelay::Dispatch(hasInternetConnection ? ConnectionEvent::ConnectionEstablished
                                                     : ConnectionEvent::ConnectionLost);
}

}  // namespace keepfront
