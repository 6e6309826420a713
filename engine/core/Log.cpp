#include "engine/core/Log.h"

#include "engine/core/ProcessState.h"

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <unistd.h>

namespace keepfront {

static ProcessState<Event<LogKind, const std::string&, const Object*>> onLine;
static std::atomic<LogKind> shown = LogKind::Info;

// A line may have words between <color=#5FC7E8> and </color>. A terminal shows their colour, a file only the
// words.
static std::string Printed(std::string_view line, bool isTerminal) {
    constexpr std::string_view Begin = "<color=#", End = "</color>";
    constexpr size_t Digits = 6;
    std::string text;
    while (!line.empty()) {
        size_t tag = 0;
        if (line.starts_with(End)) {
            tag = End.size();
            if (isTerminal) text += "\033[39m";
        } else if (line.starts_with(Begin) && line.find('>') == Begin.size() + Digits) {
            tag = Begin.size() + Digits + 1;
            auto color = std::strtoul(std::string(line.substr(Begin.size(), Digits)).c_str(), nullptr, 16);
            if (isTerminal)
                text += fmt::format("\033[38;2;{};{};{}m", color >> 16, color >> 8 & 255, color & 255);
        } else {
            text += line.front();
            tag = 1;
        }
        line.remove_prefix(tag);
    }
    return text;
}

// Lines come from any thread, one at a time. A listener may log, too.
void Log::Write(LogKind kind, const std::string& line, const Object* context) {
    static std::recursive_mutex writing;
    std::lock_guard lock(writing);
    static const char* marks[] = {"", "warning: ", "error: "};
    static const bool isTerminal = isatty(STDERR_FILENO);
    if (kind >= shown) {
        const std::string text = marks[static_cast<int>(kind)] + Printed(line, isTerminal) + "\n";
        std::fputs(text.c_str(), stderr);  // a terminal that has been closed is no reason to stop
    }
    (*onLine)(kind, line, context);
}

Event<LogKind, const std::string&, const Object*>& Log::OnLine() { return *onLine; }

void Log::ShowFrom(LogKind kind) { shown = kind; }

}  // namespace keepfront
