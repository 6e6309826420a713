#pragma once

#include "engine/core/Enum.h"

#include <string>
#include <string_view>

namespace keepfront {

// A set of bits: those that are written.
ENUM(LogLevel, Unknown = 0, LowPriority = 1, Normal = 2, Warning = 4, Error = 8)
FLAGS(LogLevel)

// What the game's log lines share: which levels are written, and how a line looks. Code without an object at
// hand also logs through it; of such lines none is written as shipped.
class StaticLogger {
public:
    // Kept in the preferences. Unknown means that it is read again.
    static keepfront::LogLevel LogLevel();
    static void SetLogLevel(keepfront::LogLevel level);
    static bool IsLogLevelActive(keepfront::LogLevel level);

    // "T {time} : <color=#{of the class}>[{class}]</color> - {message}"
    static std::string FormatMessage(const std::string& className, std::string_view message);

    template <class... A>
    static void LogLowPriority(std::string_view, const A&...) {}
    template <class... A>
    static void Log(std::string_view, const A&...) {}
    template <class... A>
    static void LogWarning(std::string_view, const A&...) {}
    template <class... A>
    static void LogError(std::string_view, const A&...) {}
    template <class Exception, class... A>
    static void LogException(std::string_view, const A&...) {}

private:
    static const std::string& ToColorString(const std::string& className);
};

}  // namespace keepfront
