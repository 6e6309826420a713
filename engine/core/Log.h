#pragma once

// The engine's log: lines on the error channel, and to whoever listens.

#include "engine/core/Event.h"

#include <fmt/format.h>
#include <string>

namespace keepfront {

enum class LogKind { Info, Warning, Error };

class Log {
public:
    template <class... A>
    static void Info(fmt::format_string<A...> text, A&&... arguments) {
        Write(LogKind::Info, fmt::format(text, std::forward<A>(arguments)...));
    }
    template <class... A>
    static void Warning(fmt::format_string<A...> text, A&&... arguments) {
        Write(LogKind::Warning, fmt::format(text, std::forward<A>(arguments)...));
    }
    template <class... A>
    static void Error(fmt::format_string<A...> text, A&&... arguments) {
        Write(LogKind::Error, fmt::format(text, std::forward<A>(arguments)...));
    }

    // `context` is the object that the line speaks of.
    static void Write(LogKind kind, const std::string& line, const Object* context = nullptr);

    static Event<LogKind, const std::string&, const Object*>& OnLine();

    // Which lines reach the error channel, in this program and those after it; listeners hear all.
    static void ShowFrom(LogKind kind);
};

}  // namespace keepfront
