/*
 * Decides which log levels are written and builds the text of a line. The level is read from the
 * preferences when first needed and then kept in process state, as is the colour computed for each
 * class name.
 */
#include "framework/logging/StaticLogger.h"

#include "engine/core/Preferences.h"
#include "engine/core/ProcessState.h"
#include "engine/core/TextHash.h"
#include "engine/core/Time.h"

namespace keepfront {

static const char* const PLAYER_PREF_LOG_LEVEL = "LogLevel";
static const LogLevel defaultLevel = LogLevel::Normal | LogLevel::Warning | LogLevel::Error;

struct LoggerState {
    LogLevel logLevel = LogLevel::Unknown;
    std::unordered_map<std::string, std::string> colorStringCache;
};
static ProcessState<LoggerState> state;

LogLevel StaticLogger::LogLevel() {
    if (state->logLevel == LogLevel::Unknown) {
        int32_t stored = Preferences::GetInt(PLAYER_PREF_LOG_LEVEL, static_cast<int32_t>(defaultLevel));
        state->logLevel = static_cast<keepfront::LogLevel>(stored);
    }
    return state->logLevel;
}

void StaticLogger::SetLogLevel(keepfront::LogLevel level) {
    state->logLevel = level;
    Preferences::SetInt(PLAYER_PREF_LOG_LEVEL, static_cast<int32_t>(level));
}

bool StaticLogger::IsLogLevelActive(keepfront::LogLevel level) {
    // Each bit asked for must be among the active ones. With the default of 14, Warning gives 4 &
    // ~14 = 0 and passes, while LowPriority gives 1 and does not.
    return (level & ~LogLevel()) == keepfront::LogLevel::Unknown;
}

std::string StaticLogger::FormatMessage(const std::string& className, std::string_view message) {
    DateTime::Parts now = Time::Local().Split();
    return fmt::format("T {:02}/{:02}/{:04} {:02}:{:02}:{:02} : <color=#{}>[{}]</color> - {}", now.month,
                       now.day, now.year, now.hour, now.minute, now.second, ToColorString(className),
                       className, message);
}

// Three bytes of the name's hash. The sum of its digits decides with which byte they begin.
const std::string& StaticLogger::ToColorString(const std::string& className) {
    std::string& color = state->colorStringCache[className];
    if (!color.empty()) return color;
    int32_t hash = TextHash(className), sum = 0;
    // The positive of INT32_MIN does not fit an int32_t, so that value stays negative and its
    // digits sum to -47.
    for (int32_t rest = hash == INT32_MIN ? hash : std::abs(hash); rest != 0; rest /= 10) sum += rest % 10;
    for (int i = 0; i < 3; i++) {
        // An even sum takes bytes 0, 1, 2 and an odd one 1, 2, 3: hash 258 has the sum 15 and
        // gives 010000. For the sum -47 the mask turns the first index, -1, into 3.
        int byte = (i + sum % 2) & 3;
        color += fmt::format("{:02X}", (hash >> (8 * byte)) & 255);
    }
    return color;
}

}  // namespace keepfront
