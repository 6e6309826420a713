#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Fields.h"
#include "engine/core/Routine.h"
#include "framework/messaging/MessageRelay.h"

#include <string>
#include <vector>

namespace keepfront {

ENUM(ConnectionEvent, ConnectionEstablished, ConnectionLost, RequestReconnect, BackendDetectedDisconnect)

// content/connection.json: machines that answer whenever there is a network. Without any, the game counts as
// offline and asks nobody.
struct ConnectionMonitorData {
    static constexpr float DEFAULT_SECONDS_TO_WAIT = 90, CONNECTION_LOST_CHECK_TIME = 10;
    static constexpr float DEBUG_SECONDS_TO_WAIT = 2, DEBUG_SECONDS_TO_WAIT_ALT = 5;
    static constexpr float PING_TIMEOUT_SECONDS = 2;

    std::vector<std::string> ADDRESSES;
    FIELDS(ADDRESSES)
};

// Knows whether the device reaches the network, and tells everybody when that changes. It looks again and
// again, beginning with the first question.
class ConnectionMonitor : public BaseSingleton<ConnectionMonitor>, public IMessageObserver {
public:
    // Others than Off pretend a network that comes and goes.
    enum class DebugMode {
        Off,
        NormalFastCycling,
        ShortDisconnectsFastCycling,
        LongDisconnectsFastCycling,
        LongDisconnectsMediumCycling
    };

    // Calls back when the check is over: one under way counts.
    void RequestCheckForInternetConnection(std::function<void()> done = nullptr);
    bool GetLastInternetConnectionCheckResult();
    bool IsCheckingInternet() const { return isCheckingInternet; }
    void Debug_SetDebugMode(DebugMode mode);

    void DestroySingleton() override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

private:
    DebugMode debugMode = DebugMode::Off;
    std::vector<std::string> addressesToCheck;  // an empty one never answers
    size_t urlIndex = 0;
    float secondsToWait = 0;  // while there is a connection
    bool isCheckingInternet = false;
    bool hasInternetConnection = false, hadInternetConnectionPreviously = false;
    std::vector<std::function<void()>> onExternalCheckDoneAction;
    RoutineHandle watching;

    void OnInitialize() override;
    Routine Watch();
    Routine Check();
    void UpdateConnectionState();
};

}  // namespace keepfront
