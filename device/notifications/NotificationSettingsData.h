#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Texts.h"
#include "framework/data/ManagedDataRoot.h"

#include <string>
#include <vector>

namespace keepfront {

struct NotificationLocalTime {
    int32_t hour = 0, minute = 0;
    FIELDS(hour, minute)
};

struct QuietTime {
    NotificationLocalTime startingTime, endingTime;  // the end may lie in the next day
    FIELDS(startingTime, endingTime)
};

// When the player isn't to be disturbed.
struct NotificationQuietTimeData {
    std::vector<QuietTime> quietTimes;
    FIELDS(quietTimes)

    // The end of the quiet time in which the date lies, or the date itself.
    DateTime GetQuietTime(DateTime date) const;
};

struct NotificationSettings {
    bool enableMaxNotificationsPerDay = true;
    int32_t maxNotificationsPerDay = 3;
    int32_t delayBetweenNotification = 120;  // in minutes, at least
    NotificationQuietTimeData quietTimeData;
    FIELDS(enableMaxNotificationsPerDay, maxNotificationsPerDay, delayBetweenNotification, quietTimeData)
};

// A kind of notification that the player can switch off in the settings of his device.
struct NotificationChannelData {
    std::string id, title, description;
    FIELDS(id, title, description)
};

// What a notification says, and when.
struct DailyNotification {
    std::string notificationType;  // by which the game asks for it
    LocalizedString titleLocString, descriptionLocString;
    std::string channelId;
    int32_t priority = 0;             // of two at the same time, the higher one comes first
    bool ignoreGap = false;           // may follow another one closely
    NotificationLocalTime localTime;  // from the moment in which the game asks for it
    std::string smallIcon, largeIcon, group;
    std::string dataData;  // comes back when the player opens the game with it
    FIELDS(notificationType, titleLocString, descriptionLocString, channelId, priority, ignoreGap, localTime,
           smallIcon, largeIcon, group, dataData)
};

struct NotificationRegistry {
    NotificationSettings notificationSettings;
    std::vector<NotificationChannelData> notificationChannels;
    std::vector<DailyNotification> notificationData;
    FIELDS(notificationSettings, notificationChannels, notificationData)
};

// content/notifications.json
class NotificationSettingsData : public ManagedData<NotificationSettingsData> {
public:
    NotificationRegistry notificationRegistry;
    FIELDS(notificationRegistry)

    static NotificationSettingsData& Instance() {
        return *Assets::Load<NotificationSettingsData>("notifications.json");
    }
    static std::unique_ptr<NotificationSettingsData> LoadAsset(const std::string& path);
};

}  // namespace keepfront
