#include "framework/logging/LoggingExtensions.h"

#include "engine/core/Log.h"
#include "framework/logging/StaticLogger.h"

namespace keepfront {

void WriteErrorLine(const std::string& className, const Object* context, std::string_view message) {
    if (!StaticLogger::IsLogLevelActive(LogLevel::Error)) return;
    Log::Write(LogKind::Error, StaticLogger::FormatMessage(className, message), context);
}

}  // namespace keepfront
