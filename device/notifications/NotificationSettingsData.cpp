/*
 * Loads the notification settings and moves dates that fall into a quiet time to its end.
 */
#include "device/notifications/NotificationSettingsData.h"

#include "engine/core/Files.h"

namespace keepfront {

std::unique_ptr<NotificationSettingsData> NotificationSettingsData::LoadAsset(const std::string& path) {
    auto data = std::make_unique<NotificationSettingsData>();
    ReadText(ReadContent(path), data->notificationRegistry, path);
    return data;
}

DateTime NotificationQuietTimeData::GetQuietTime(DateTime date) const {
    constexpr double Day = 86400;
    for (const QuietTime& quiet : quietTimes) {
        for (double since : {-Day, 0.0}) {  // it may have begun yesterday
            auto at = [&](const NotificationLocalTime& time) {
                return date.Date() + TimeSpan::FromSeconds(since + 3600 * time.hour + 60 * time.minute +
                                                           date.Split().second);
            };
            const DateTime start = at(quiet.startingTime);
            DateTime end = at(quiet.endingTime);
            // From 22:00 to 7:00 passes midnight. For 23:30, the span begun yesterday ended at
            // 7:00 today and doesn't match; the one begun today gives 7:00 tomorrow.
            if (start > end) end = end + TimeSpan::FromSeconds(Day);
            // Both bounds are excluded, so a returned end isn't moved again by the same quiet
            // time.
            if (start < date && date < end) return end;
        }
    }
    return date;
}

}  // namespace keepfront
