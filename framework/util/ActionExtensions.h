#pragma once

#include <utility>

namespace keepfront {

// Calls back when there is somebody to call: a function, an event, or a pointer to one.
template <class Callback, class... A>
void SafeInvoke(Callback&& callback, A&&... arguments) {
    if (!callback) return;
    if constexpr (std::is_invocable_v<Callback, A...>) {
        callback(std::forward<A>(arguments)...);
    } else {
        (*callback)(std::forward<A>(arguments)...);
    }
}

}  // namespace keepfront
