#pragma once

#include "engine/core/Enum.h"

#include <string>
#include <string_view>

namespace keepfront {

// A set of bits: those that are written.
ENUM(LogLevel, Unknown = 0, LowPriority = 1, Normal = 2, Warning = 4, Error = 8)
FLAGS(LogLevel)

// What the lines of LoggingExtensions share: which levels are written, and how a line looks.
class StaticLogger {
public:
    // Kept in the preferences. Unknown means that it is read again.
    static keepfront::LogLevel LogLevel();
    static void SetLogLevel(keepfront::LogLevel level);
    static bool IsLogLevelActive(keepfront::LogLevel level);

    // "T {time} : <color=#{of the class}>[{class}]</color> - {message}"
    static std::string FormatMessage(const std::string& className, std::string_view message);

private:
    static const std::string& ToColorString(const std::string& className);
};

}  // namespace keepfront
