#pragma once

#include "engine/core/Log.h"
#include "engine/core/TypeName.h"

#include <fmt/format.h>
#include <string_view>
#include <typeinfo>

namespace keepfront {

// Log lines on behalf of an object, tagged with its class. Who has no object at hand uses the engine's Log.
//
//     LogError(*this, "Cannot place {0}.", building->name);
//
// What goes as it should is never written. Its calls stay where they help to understand the code.
template <class S, class... A>
void LogLowPriority(const S&, std::string_view, const A&...) {}
template <class S, class... A>
void LogNormal(const S&, std::string_view, const A&...) {}

void WriteLine(LogKind kind, const std::string& className, const Object* context, std::string_view message);

template <class S>
void WriteLine(LogKind kind, const S& source, std::string_view message) {
    const Object* context = nullptr;
    if constexpr (std::is_convertible_v<const S*, const Object*>) {
        context = &source;
    } else if constexpr (std::is_polymorphic_v<S>) {
        context = dynamic_cast<const Object*>(&source);
    }
    WriteLine(kind, TypeName(typeid(source)), context, message);
}

template <class S>
void LogWarning(const S& source, std::string_view message) {
    WriteLine(LogKind::Warning, source, message);
}
template <class S, class A, class... Rest>
void LogWarning(const S& source, fmt::format_string<A, Rest...> message, A&& first, Rest&&... rest) {
    LogWarning(source, fmt::format(message, std::forward<A>(first), std::forward<Rest>(rest)...));
}

template <class S>
void LogError(const S& source, std::string_view message) {
    WriteLine(LogKind::Error, source, message);
}
template <class S, class A, class... Rest>
void LogError(const S& source, fmt::format_string<A, Rest...> message, A&& first, Rest&&... rest) {
    LogError(source, fmt::format(message, std::forward<A>(first), std::forward<Rest>(rest)...));
}

// An error that names the class of an exception first.
template <class Exception, class S>
void LogException(const S& source, std::string_view message) {
    LogError(source, "{} : {}", TypeName(typeid(Exception)), message);
}

}  // namespace keepfront
