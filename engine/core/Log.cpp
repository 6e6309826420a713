#include "engine/core/Log.h"

#include "engine/core/ProcessState.h"

#include <cstdio>
#include <mutex>

namespace keepfront {

struct LogState {
    Event<LogKind, const std::string&, const Object*> onLine;
    LogKind shown = LogKind::Info;
};
static ProcessState<LogState> state;

// Lines come from any thread, one at a time. A listener may log, too.
void Log::Write(LogKind kind, const std::string& line, const Object* context) {
    static std::recursive_mutex writing;
    std::lock_guard lock(writing);
    static const char* marks[] = {"", "warning: ", "error: "};
    if (kind >= state->shown) fmt::print(stderr, "{}{}\n", marks[static_cast<int>(kind)], line);
    state->onLine(kind, line, context);
}

Event<LogKind, const std::string&, const Object*>& Log::OnLine() { return state->onLine; }

void Log::ShowFrom(LogKind kind) { state->shown = kind; }

}  // namespace keepfront
