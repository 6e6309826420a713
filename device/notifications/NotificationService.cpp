/*
 * Plans notifications when the application loses focus and clears them when it gains it again. The
 * initializer proposes them through AddNotification, which moves dates out of quiet times;
 * ArrangeNotificationsFireDate sorts and spaces them, and SendNotifications hands them to the
 * controller within the daily limit. These steps share one list, which is emptied before each
 * planning. Focus messages are ignored until Initialize has finished and while notifications are
 * disabled.
 */
#include "device/notifications/NotificationService.h"

#include "device/notifications/NotificationInitializer.h"
#include "engine/core/Time.h"
#include "framework/messaging/ApplicationStateMonitor.h"
#include "framework/util/MobileNativeMonitor.h"
#include "game/Services.h"
#include "game/data/signals/AnalyticsEventType.h"
#include "game/meta/ProgressDataService.h"

#include <map>

namespace keepfront {

static const NotificationRegistry& Registry() {
    return NotificationSettingsData::Instance().notificationRegistry;
}
static TimeSpan Minutes(double minutes) { return TimeSpan::FromSeconds(60 * minutes); }

NotificationService::NotificationService()
    : notificationController(std::make_unique<NotificationDefaultController>()),
      notificationInitializer(std::make_unique<NotificationInitializer>()) {}

Routine NotificationService::Initialize(const Dependencies&) {
    MessageRelay::Register<ApplicationStateEvent>(this);
    // The map keeps pointers into the registry, so its entries must stay in place while the
    // service uses them.
    for (const DailyNotification& one : Registry().notificationData)
        notificationDatas[one.notificationType] = &one;
    while (MobileNativeMonitor::HasActiveNativePopup()) co_await NextFrame{};
    // Claims the flag it has just waited for, so that code waiting in the same way holds back
    // until the permission is settled.
    MobileNativeMonitor::SetHasActiveNativePopup(true);
    isNotificationsEnabled = Services::ProgressDataService().ProgressSaveData().NotificationGranted;
    // Must be set before the request, since a controller may answer within the call, as the
    // default one does.
    notificationController->OnPermissionGranted = [this](bool isGranted) { OnPermissionGranted(isGranted); };
    notificationController->RequestAuthorization();
    notificationController->ClearNotifications();
    notificationController->CreateChannels(Registry().notificationChannels);
    while (!IsPermissionSet()) co_await NextFrame{};
    MobileNativeMonitor::SetHasActiveNativePopup(false);
    isServiceActive = true;
}

void NotificationService::Dispose() {
    MessageRelay::UnregisterFromAll(this);
    notificationInitializer = nullptr;
}

void NotificationService::OnPermissionGranted(bool isGranted) {
    isNotificationsEnabled = isGranted;
    ProgressDataService& saves = Services::ProgressDataService();
    // The exchange stores the new answer and returns the old one, so an unchanged answer causes no
    // save.
    if (std::exchange(saves.ProgressSaveData().NotificationGranted, isGranted) != isGranted) saves.BaseSave();
    AnalyticsMessages::Send(AnalyticsEventType::Popups, AnalyticsEventNames::NOTIFICATION_REQUEST,
                            isGranted ? "Permission GRANTED" : "Permission NOT GRANTED");
}

void NotificationService::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (!isServiceActive || !isNotificationsEnabled) return;
    if (message == ApplicationStateEvent::ApplicationFocusLost) CreateAppSuspendedNotifications();
    if (message == ApplicationStateEvent::ApplicationFocusGained) Resume();
}

// -- what comes when -------------------------------------------------------------------------------

void NotificationService::CreateAppSuspendedNotifications() {
    notificationController->ClearNotifications();
    notificationsFireDateTime.clear();
    notificationInitializer->CreateAppSuspendedNotifications(
        [this](auto& notification, DateTime date, bool ignoreThreshold) {
            AddNotification(notification, date, ignoreThreshold);
        });
    // Moved out because the function clears the member before filling it again.
    ArrangeNotificationsFireDate(std::move(notificationsFireDateTime));
    SendNotifications();
}

void NotificationService::AddNotification(const DailyNotification& notification, DateTime date,
                                          bool ignoreThreshold) {
    const TimeSpan scheduleThreshold = Minutes(2);
    // Comes before the threshold check: a date one minute ahead that a quiet time moves by hours
    // is kept.
    date = Registry().notificationSettings.quietTimeData.GetQuietTime(date);
    if (ignoreThreshold || date - Time::Local() >= scheduleThreshold)
        notificationsFireDateTime.emplace_back(&notification, date);
}

// Moves each that would come too soon after the one before it. Where one has to wait for the end of a quiet
// time, others may come before it, and all begins anew.
void NotificationService::ArrangeNotificationsFireDate(std::vector<Planned> planned) {
    const NotificationSettings& settings = Registry().notificationSettings;
    notificationsFireDateTime.clear();
    // Sorts by whole seconds, then by falling priority: of two in the same second, priority 5
    // comes before 1. Equal ones keep the order in which they were added.
    std::ranges::stable_sort(planned, {}, [](const Planned& one) {
        return std::pair(one.second.ticks / TimeSpan::PerSecond, -one.first->priority);
    });
    for (auto& [notification, date] : planned) {
        DateTime fireDate = date;
        // Measured from the date already given to the one before, so delays add up. With a gap of
        // 30 minutes, 10:00, 10:10 and 10:50 become 10:00, 10:30 and 11:00.
        if (!notificationsFireDateTime.empty() && !notification->ignoreGap)
            fireDate = std::max(
                date, notificationsFireDateTime.back().second + Minutes(settings.delayBetweenNotification));
        if (fireDate != date) {
            // Only a date moved by the gap needs this check, as the others have already been
            // through GetQuietTime.
            const DateTime awake = settings.quietTimeData.GetQuietTime(fireDate);
            if (awake != fireDate) {
                // This is a reference into planned, so the new round sorts by the later date.
                date = awake;
                return ArrangeNotificationsFireDate(std::move(planned));
            }
        }
        notificationsFireDateTime.emplace_back(notification, fireDate);
    }
}

void NotificationService::SendNotifications() {
    const NotificationSettings& settings = Registry().notificationSettings;
    std::map<int64_t, int32_t> sent;  // on each day
    for (auto& [notification, date] : notificationsFireDateTime) {
        // Counts up after comparing: with a limit of 3, the counts 0, 1 and 2 pass, and the fourth
        // of that day is left out.
        if (sent[date.Date().ticks]++ < settings.maxNotificationsPerDay ||
            !settings.enableMaxNotificationsPerDay)
            notificationController->SendNotification(*notification, date);
    }
}

}  // namespace keepfront
