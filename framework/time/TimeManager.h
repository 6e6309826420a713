#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Event.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/util/BaseSingleton.h"

#include <optional>

namespace keepfront {

// Knows the time on the server, as long as a player is logged in there.
class ITimeServer {
public:
    virtual ~ITimeServer() = default;
    virtual bool IsLoggedIn() const = 0;
    virtual std::optional<DateTime> ServerTime() const = 0;
    virtual void RequestCurrentTime(int retries, std::function<void(std::optional<DateTime>)> answer) = 0;
    // Calls back at once when the network is there, otherwise after the next look for it.
    virtual void CheckConnection(std::function<void()> done) = 0;
};

// The program's date and time.
class TimeManager : public BaseSingleton<TimeManager>, public IMessageObserver {
public:
    // UTC: the server's while a player is logged in, otherwise the device's.
    static DateTime CurrentTime();
    static TimeSpan GetTimeDifferenceToNow(DateTime time);
    static bool IsTimeInTheFuture(DateTime time) { return time > CurrentTime(); }

    // Without one, the device's clock counts.
    static void SetServer(ITimeServer* server);

    // How fast the server's time goes on between two answers, and how far it got ahead that way.
    float TimeScale = 1;
    TimeSpan TimeTravel;
    void CountTimeAdvance(float seconds);

    // How long the program was in the background, once the server has told the time again.
    Event<TimeSpan> onReturn;

    void RequestDateTime();

    void DestroySingleton() override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

private:
    static constexpr int AMOUNT_OF_RETRIES = 3;

    ITimeServer* server = nullptr;
    std::optional<DateTime> serverTime, offlineTime;
    double serverTimeSince = 0;  // when the server's answer came

    void OnInitialize() override;
    void SetServerDateTime(std::optional<DateTime> time);
    std::optional<DateTime> GetDateTimeFromLastServerTimePlusElapsed() const;
    void ApplicationPaused();
};

}  // namespace keepfront
