#include "engine/core/Log.h"

#include "engine/core/ProcessState.h"

#include <cstdio>
#include <mutex>

namespace keepfront {

struct LogState {
    Event<LogKind, const std::string&, const Object*> onLine;
    LogKind shown = LogKind::Info;
};
static ProcessState<LogState> journal;

// Lines come from any thread, one at a time. A listener may log, too.
void Log::Write(LogKind kind, const std::string& line, const Object* context) {
    static std::recursive_mutex writing;
    std::lock_guard lock(writing);
    static const char* marks[] = {"", "warning: ", "error: "};
    if (kind >= journal->shown) fmt::print(stderr, "{}{}\n", marks[static_cast<int>(kind)], line);
    journal->onLine(kind, line, context);
}

Event<LogKind, const std::string&, const Object*>& Log::OnLine() { return journal->onLine; }

void Log::ShowFrom(LogKind kind) { journal->shown = kind; }

}  // namespace keepfront
