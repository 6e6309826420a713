#include "device/notifications/NotificationInitializer.h"
#include "engine/core/Time.h"
#include "framework/messaging/ApplicationStateMonitor.h"
#include "game/data/signals/AnalyticsEventType.h"
#include "tests/game/BoardStage.h"

#include <gmock/gmock.h>

namespace keepfront {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Phone : NotificationController {
    std::vector<std::string> log;
    bool grants = true;

    std::string SendNotification(const DailyNotification& notification, DateTime date) override {
        // Cuts the year and the seconds away: 2026-01-01T14:00:00 becomes 01-01T14:00. The id
        // returned below is the entry's place in the log, counted from 1.
        log.push_back(notification.notificationType + " " + date.Text().substr(5, 11));
        return std::to_string(log.size());
    }
    void CreateChannels(const std::vector<NotificationChannelData>& channels) override {
        for (auto& channel : channels) log.push_back("channel " + channel.id);
    }
    void DeleteChannels() override {}
    // Answers at once, within the call, so grants has to be set before the service is initialized.
    void RequestAuthorization() override { OnPermissionGranted(grants); }
    // This wipes the channel lines too, which is why the later lists of a test no longer begin
    // with "channel daily".
    void ClearNotifications() override { log.clear(); }
};

// Tells what a test wants to be told.
struct Herald : INotificationInitializer {
    std::vector<std::pair<DailyNotification, DateTime>> wanted;
    void CreateAppSuspendedNotifications(const Add& add) override {
        for (auto& [notification, date] : wanted) add(notification, date, false);
    }
    void CreateNotifications(const Add&, const std::string&) override {}
};

// It is noon of the first of January.
struct Notifications : testing::Test, IMessageObserver {
    // Declared first, so the program runs before the members below are made and still runs while
    // they are destroyed.
    BoardStage stage;
    NotificationService service;
    Phone* phone = new Phone();
    Herald* herald = new Herald();
    NotificationSettings& settings =
        NotificationSettingsData::Instance().notificationRegistry.notificationSettings;
    std::vector<std::string> answers;

    Notifications() {
        // The service owns both objects from here on. The plain pointers are kept only to look
        // into them, and must not be deleted.
        service.notificationController.reset(phone);
        service.notificationInitializer.reset(herald);
        MessageRelay::Register<AnalyticsEventType>(this);
    }
    void HandleMessage(const Message&, const std::vector<Boxed>& data) override {
        answers.push_back(AnalyticsMessages::Read(data).second);
    }
    void Plan(const std::string& type, int day, int hour, int minute, int priority = 0,
              bool ignoreGap = false) {
        herald->wanted.push_back({{.notificationType = type, .priority = priority, .ignoreGap = ignoreGap},
                                  DateTime::Of(2026, 1, day, hour, minute)});
    }
    std::vector<std::string> Leave() {
        MessageRelay::Dispatch(ApplicationStateEvent::ApplicationFocusLost);
        // The wishes are dropped after they were offered, so each call to Leave starts from a
        // fresh plan. A test that needs them twice has to copy them first.
        herald->wanted.clear();
        return phone->log;
    }
};

TEST_F(Notifications, KeepTheirDistanceAndTheQuietOfTheNight) {
    stage.Wait(service.Initialize({}));
    EXPECT_THAT(phone->log, ElementsAre("channel daily"));

    // The quiet lasts until 08:00, so 23:30 moves there. 01:00 would move there too, but two hours
    // of distance push it on to 10:00. 22:00 itself is still allowed.
    Plan("late", 1, 23, 30), Plan("early", 2, 1, 0), Plan("edge", 3, 22, 0);
    EXPECT_THAT(Leave(), ElementsAre("late 01-02T08:00", "early 01-02T10:00", "edge 01-03T22:00"));

    // Both b and c want 14:30, and c goes first by its priority: a keeps 14:00, c gets 16:00 and b
    // 18:00. The urgent one ignores the gap and keeps 14:31. The one for 12:01, a minute from now,
    // isn't sent.
    Plan("b", 1, 14, 30), Plan("a", 1, 14, 0), Plan("c", 1, 14, 30, 1), Plan("urgent", 1, 14, 31, 0, true);
    Plan("now", 1, 12, 1);
    settings.maxNotificationsPerDay = 4;
    EXPECT_THAT(Leave(),
                ElementsAre("a 01-01T14:00", "c 01-01T16:00", "b 01-01T18:00", "urgent 01-01T14:31"));

    // Here the gap leads into the night: b would come at 23:00 and so waits until 08:00, which in
    // turn moves c from 07:59 to 10:00.
    Plan("a", 1, 21, 0), Plan("b", 1, 21, 30), Plan("c", 2, 7, 59);
    EXPECT_THAT(Leave(), ElementsAre("a 01-01T21:00", "b 01-02T08:00", "c 01-02T10:00"));
}

TEST_F(Notifications, AreFewEachDayAndGoWhenThePlayerIsBack) {
    stage.Wait(service.Initialize({}));
    // The wishes lie one hour apart, so with this gap only the daily limit can thin them out: six
    // of eight remain, three for each day.
    settings.delayBetweenNotification = 1;
    for (int day : {2, 3}) {
        for (int hour : {9, 10, 11, 12}) Plan("x", day, hour, 0);
    }
    auto planned = herald->wanted;
    EXPECT_EQ(Leave().size(), 6u);
    settings.enableMaxNotificationsPerDay = false;
    herald->wanted = planned;
    EXPECT_EQ(Leave().size(), 8u);
    MessageRelay::Dispatch(ApplicationStateEvent::ApplicationFocusGained);
    EXPECT_THAT(phone->log, IsEmpty());
}

TEST_F(Notifications, NeedThePlayersPermission) {
    // A reference, so it shows what Initialize writes into the save.
    auto& granted = Services::ProgressDataService().ProgressSaveData().NotificationGranted;
    EXPECT_TRUE(granted) << "where nothing is ever shown, nobody needs to ask";
    phone->grants = false;
    stage.Wait(service.Initialize({}));
    EXPECT_FALSE(granted);
    Plan("a", 1, 14, 0);
    // The channel is still created without permission, but the planned notification isn't sent.
    EXPECT_THAT(Leave(), ElementsAre("channel daily"));
    EXPECT_THAT(answers, ElementsAre("Permission NOT GRANTED"));
}

TEST_F(Notifications, AreFoundByTheirType) {
    auto& registry = NotificationSettingsData::Instance().notificationRegistry;
    registry.notificationData = {{.notificationType = "Daily", .localTime = {1, 30}}};
    auto& game = Services::NotificationService();
    stage.Wait(game.Initialize({}));
    NotificationInitializer initializer;
    std::vector<DateTime> dates;
    auto ask = [&](const char* type) {
        initializer.CreateNotifications([&](auto&, DateTime date, bool) { dates.push_back(date); }, type);
    };
    // Before the services are ready even an unknown type has to pass without an error. Afterwards
    // the same two calls give one date and one error.
    ask("Daily"), ask("None");
    EXPECT_TRUE(dates.empty() && stage.errors.empty()) << "not before all services are there";
    MessageRelay::Dispatch(ServicesEvent::OnAllServicesInitialized);
    ask("Daily"), ask("None");
    // The local time of 1:30 is counted from now: 1 * 3600 + 30 * 60 = 5400 seconds.
    EXPECT_THAT(dates, ElementsAre(Time::Local() + TimeSpan::FromSeconds(5400)));
    ASSERT_EQ(stage.errors.size(), 1u);
    EXPECT_THAT(stage.errors[0], testing::HasSubstr("Cannot find data for None"));
}

}  // namespace
}  // namespace keepfront
