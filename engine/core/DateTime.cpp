/*
 * Converts between calendar dates, ticks and ISO 8601 text. Of and Split undo each other and share
 * one calendar, whose years begin in March and which repeats after 400 years. Text builds on
 * Split; Parse builds on Of, then adds the fraction of a second and takes off the offset of the
 * zone.
 */
#include "engine/core/DateTime.h"

#include <cstdio>
#include <fmt/format.h>
#include <stdexcept>

namespace keepfront {

constexpr int64_t SecondsPerDay = 86400;

// Days since 0001-01-01, counted in years that begin in March, so that a leap day comes last.
static int64_t DaysOf(int year, int month, int day) {
    // January and February belong to the year before, as its months 10 and 11.
    int64_t y = month > 2 ? year : year - 1;
    // Five months from March on have 153 days, and the division spreads them as 31, 30, 31, 30,
    // 31. For 1 May it gives (153 * 2 + 2) / 5 = 61, the days of March and April.
    int64_t dayOfYear = (153 * (month + (month > 2 ? -3 : 9)) + 2) / 5 + day - 1;
    return y * 365 + y / 4 - y / 100 + y / 400 + dayOfYear - 306;
}

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second) {
    return {(DaysOf(year, month, day) * SecondsPerDay + hour * 3600 + minute * 60 + second) *
            TimeSpan::PerSecond};
}

DateTime::Parts DateTime::Split() const {
    int64_t seconds = ticks / TimeSpan::PerSecond, days = seconds / SecondsPerDay + 306;
    int64_t era = days / 146097, rest = days % 146097;
    // Takes out the leap days before it divides, or the last day of a leap year would open the
    // next one: rest 1460 gives (1460 - 1) / 365 = 3.
    int64_t yearOfEra = (rest - rest / 1460 + rest / 36524 - rest / 146096) / 365;
    int64_t dayOfYear = rest - (365 * yearOfEra + yearOfEra / 4 - yearOfEra / 100);
    int64_t month = (5 * dayOfYear + 2) / 153;
    Parts parts{};
    parts.day = static_cast<int>(dayOfYear - (153 * month + 2) / 5 + 1);
    parts.month = static_cast<int>(month < 10 ? month + 3 : month - 9);
    parts.year = static_cast<int>(era * 400 + yearOfEra + (parts.month <= 2));
    int64_t time = seconds % SecondsPerDay;
    parts.hour = static_cast<int>(time / 3600);
    parts.minute = static_cast<int>(time / 60 % 60);
    parts.second = static_cast<int>(time % 60);
    parts.ticks = static_cast<int>(ticks % TimeSpan::PerSecond);
    return parts;
}

std::string DateTime::Text() const {
    Parts p = Split();
    std::string text = fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", p.year, p.month, p.day, p.hour,
                                   p.minute, p.second);
    if (p.ticks) {
        std::string digits = fmt::format(".{:07}", p.ticks);
        // Zeros at the end are cut: 5000000 ticks are written as ".5".
        text += digits.substr(0, digits.find_last_not_of('0') + 1);
    }
    return zone == TimeZone::Utc ? text + "Z" : text;
}

DateTime DateTime::Parse(std::string_view view) {
    std::string text(view);
    int year, month, day, hour, minute, second, end = 0;
    int read = std::sscanf(text.c_str(), "%4d-%2d-%2dT%2d:%2d:%2d%n", &year, &month, &day, &hour, &minute,
                           &second, &end);
    if (read != 6 || year < 1 || month < 1 || month > 12 || day < 1 || day > 31 || hour > 23 || minute > 59 ||
        second > 59) {
        throw std::invalid_argument("'" + text + "' is no date");
    }
    DateTime time = Of(year, month, day, hour, minute, second);
    size_t i = end;
    if (i < text.size() && text[i] == '.') {
        int64_t unit = TimeSpan::PerSecond / 10;
        // After seven digits unit is 0, so further digits are passed over without effect.
        for (i++; i < text.size() && text[i] >= '0' && text[i] <= '9'; i++, unit /= 10)
            time.ticks += (text[i] - '0') * unit;
    }
    int zoneHour = 0, zoneMinute = 0;
    if (text.substr(i) == "Z") {
        time.zone = TimeZone::Utc;
    } else if (std::sscanf(text.c_str() + i, "%3d:%2d", &zoneHour, &zoneMinute) == 2) {
        // The sign of the minutes comes from the text, because "-00:30" reads as hour 0, which has
        // none.
        int64_t offset = zoneHour * 3600 + (text[i] == '-' ? -zoneMinute : zoneMinute) * 60;
        time = {time.ticks - offset * TimeSpan::PerSecond, TimeZone::Utc};
    } else if (i != text.size()) {
        throw std::invalid_argument("'" + text + "' is no date");
    }
    return time;
}

}  // namespace keepfront
