#pragma once

#include "device/notifications/NotificationService.h"

namespace keepfront {

// The game leaves a player in peace who turns to something else.
class NotificationInitializer final : public INotificationInitializer, public IMessageObserver {
public:
    NotificationInitializer();
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

    void CreateAppSuspendedNotifications(const Add&) override {}
    void CreateNotifications(const Add& add, const std::string& notificationType) override;

private:
    bool allServicesInitialized = false;
};

}  // namespace keepfront
