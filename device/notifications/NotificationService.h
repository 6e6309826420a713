#pragma once

#include "device/notifications/NotificationController.h"
#include "engine/core/Ordered.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/services/IService.h"

namespace keepfront {

// Supplies what the player is told while he doesn't play.
class INotificationInitializer {
public:
    // Notifications that would come within two minutes are dropped, unless told otherwise.
    using Add = std::function<void(const DailyNotification&, DateTime date, bool ignoreThreshold)>;

    virtual ~INotificationInitializer() = default;
    virtual void CreateAppSuspendedNotifications(const Add& add) = 0;
    virtual void CreateNotifications(const Add& add, const std::string& notificationType) = 0;
};

// When the player turns to something else, it hands his device what the game wants to tell him later: not in
// his quiet time, not close together and not too often. When he comes back, all that is cancelled.
class NotificationService final : public IService, public IMessageObserver {
public:
    NotificationService();

    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

    void EnableNotifications() { isNotificationsEnabled = true; }
    void DisableNotifications() { isNotificationsEnabled = false; }
    void RequestAuthorization() { notificationController->RequestAuthorization(); }
    void Resume() { notificationController->ClearNotifications(); }
    bool IsPermissionSet() const { return notificationController->IsPermissionsSet(); }

    // By their types.
    const OrderedMap<std::string, const DailyNotification*>& NotificationDatas() const {
        return notificationDatas;
    }

    std::unique_ptr<NotificationController> notificationController;
    std::unique_ptr<INotificationInitializer> notificationInitializer;

private:
    using Planned = std::pair<const DailyNotification*, DateTime>;

    OrderedMap<std::string, const DailyNotification*> notificationDatas;
    std::vector<Planned> notificationsFireDateTime;
    bool isServiceActive = false, isNotificationsEnabled = false;

    void OnPermissionGranted(bool isGranted);
    void CreateAppSuspendedNotifications();
    void AddNotification(const DailyNotification& notification, DateTime date, bool ignoreThreshold);
    void ArrangeNotificationsFireDate(std::vector<Planned> planned);
    void SendNotifications();
};

}  // namespace keepfront
