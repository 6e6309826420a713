#include "engine/core/Log.h"

#include "engine/core/ProcessState.h"

#include <cstdio>

namespace keepfront {

struct LogState {
    Event<LogKind, const std::string&, const Object*> onLine;
    LogKind shown = LogKind::Info;
};
static ProcessState<LogState> state;

void Log::Write(LogKind kind, const std::string& line, const Object* context) {
    static const char* marks[] = {"", "warning: ", "error: "};
    if (kind >= state->shown) fmt::print(stderr, "{}{}\n", marks[static_cast<int>(kind)], line);
    state->onLine(kind, line, context);
}

Event<LogKind, const std::string&, const Object*>& Log::OnLine() { return state->onLine; }

void Log::ShowFrom(LogKind kind) { state->shown = kind; }

}  // namespace keepfront
