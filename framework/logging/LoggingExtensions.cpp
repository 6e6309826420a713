/*
 * Passes a formatted line to the engine's log if its level is active; kinds other than Error are
 * filtered as Warning.
 */
#include "framework/logging/LoggingExtensions.h"

#include "framework/logging/StaticLogger.h"

namespace keepfront {

void WriteLine(LogKind kind, const std::string& className, const Object* context, std::string_view message) {
    if (!StaticLogger::IsLogLevelActive(kind == LogKind::Error ? LogLevel::Error : LogLevel::Warning)) return;
    Log::Write(kind, StaticLogger::FormatMessage(className, message), context);
}

}  // namespace keepfront
