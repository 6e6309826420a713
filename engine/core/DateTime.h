#pragma once

// A date and time in steps of 100 nanoseconds since the beginning of year 1, with the mark of its zone.

#include <cstdint>
#include <string>
#include <string_view>

namespace keepfront {

struct TimeSpan {
    static constexpr int64_t PerSecond = 10'000'000;
    int64_t ticks = 0;

    static TimeSpan FromSeconds(double seconds) { return {static_cast<int64_t>(seconds * PerSecond)}; }
    double Seconds() const { return static_cast<double>(ticks) / PerSecond; }
    double Days() const { return Seconds() / 86400; }
    auto operator<=>(const TimeSpan&) const = default;
};

enum class TimeZone { Unspecified, Utc, Local };

struct DateTime {
    int64_t ticks = 0;
    TimeZone zone = TimeZone::Unspecified;

    static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

    struct Parts {
        int year, month, day, hour, minute, second, ticks;  // the last: what is less than a second
        int Millisecond() const { return ticks / 10'000; }
    };
    Parts Split() const;
    DateTime Date() const { return {ticks - ticks % (86400 * TimeSpan::PerSecond), zone}; }

    // ISO 8601 with up to seven digits of a second; text that is no date raises an error.
    std::string Text() const;
    static DateTime Parse(std::string_view text);

    DateTime operator+(TimeSpan span) const { return {ticks + span.ticks, zone}; }
    TimeSpan operator-(const DateTime& other) const { return {ticks - other.ticks}; }

    // Times are compared by their ticks alone.
    auto operator<=>(const DateTime& other) const { return ticks <=> other.ticks; }
    bool operator==(const DateTime& other) const { return ticks == other.ticks; }
};

}  // namespace keepfront
