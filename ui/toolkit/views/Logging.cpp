/*
 * Passes each message to the method set for its kind, or to the engine's log when there is none.
 * SetLogMethods replaces both at once, so an empty one brings the log back for its kind.
 */
#include "ui/toolkit/views/Logging.h"

#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"

namespace keepfront {

struct LogMethods {
    Logging::LogMethod warning, error;
};
static ProcessState<LogMethods> methods;

void Logging::SetLogMethods(LogMethod logWarning, LogMethod logError) {
    *methods = {std::move(logWarning), std::move(logError)};
}

void Logging::LogWarning(const std::string& msg) {
    methods->warning ? methods->warning(msg) : Log::Write(LogKind::Warning, msg);
}

void Logging::LogError(const std::string& msg) {
    methods->error ? methods->error(msg) : Log::Write(LogKind::Error, msg);
}

}  // namespace keepfront
