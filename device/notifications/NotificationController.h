#pragma once

#include "device/notifications/NotificationSettingsData.h"
#include "engine/core/Log.h"

#include <functional>

namespace keepfront {

// The notifications of the device on which the game runs.
class NotificationController {
public:
    virtual ~NotificationController() = default;

    std::function<void(bool isGranted)> OnPermissionGranted;

    // At this local time. Answers the device's id for it.
    virtual std::string SendNotification(const DailyNotification& notification, DateTime date) = 0;
    virtual void CreateChannels(const std::vector<NotificationChannelData>& channels) = 0;
    virtual void DeleteChannels() = 0;
    virtual void RequestAuthorization() = 0;
    virtual void ClearNotifications() = 0;  // shown ones and those to come
    virtual bool IsPermissionsSet() const { return true; }

    // Of the notification with which the player opened the game: none is "" and -1.
    virtual std::string GetLastNotificationData() const { return {}; }
    virtual int32_t GetNotificationThatOpenedApp() const { return -1; }
};

// Where a game that isn't running can't tell the player anything. It needs no permission for that.
class NotificationDefaultController final : public NotificationController {
public:
    std::string SendNotification(const DailyNotification& notification, DateTime date) override {
        Log::Info("Nothing will be shown at {}: '{}'", date.Text(), notification.titleLocString.Text());
        return {};
    }
    void CreateChannels(const std::vector<NotificationChannelData>& created) override { channels = created; }
    void DeleteChannels() override { channels.clear(); }
    void RequestAuthorization() override {
        if (OnPermissionGranted) OnPermissionGranted(true);
    }
    void ClearNotifications() override {}

    std::vector<NotificationChannelData> channels;
};

}  // namespace keepfront
