#pragma once

#include <functional>
#include <string>

namespace keepfront {

// Where the view manager's remarks go: to the log, unless somebody takes them.
class Logging {
public:
    using LogMethod = std::function<void(const std::string& msg)>;
    static void SetLogMethods(LogMethod logWarning, LogMethod logError);

    static void LogWarning(const std::string& msg);
    static void LogError(const std::string& msg);
};

}  // namespace keepfront
