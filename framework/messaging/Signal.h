#pragma once

#include "framework/messaging/MessageRelay.h"

#include <tuple>

namespace keepfront {

// What a message carries is said once, beside its enumeration. Senders and readers find the types there:
//
//     SIGNAL(GameplayEvent::OnCharacterKilled, CharacterEntity* character, bool isPathDone)
//
//     Signal<GameplayEvent::OnCharacterKilled>::Send(this, isPathDone);
//     auto [character, isPathDone] = Signal<GameplayEvent::OnCharacterKilled>::Read(data);
template <auto message>
struct Signal;

#define SIGNAL(message, ...) \
    template <>              \
    struct Signal<message> : SignalWith<message, void(__VA_ARGS__)> {};

template <auto message, class Contents>
struct SignalWith;

template <auto message, class... Values>
struct SignalWith<message, void(Values...)> {
    static void Send(Values... values) { MessageRelay::Dispatch(message, Pack(std::move(values)...)); }

    static std::vector<Boxed> Pack(Values... values) {
        static_assert((IsKnown<Values>() && ...));
        return {Boxed(std::move(values))...};
    }

    // The one value, or all of them together. What was left out, and an object that is gone, reads as
    // nothing.
    static auto Read(const std::vector<Boxed>& data) {
        return Read(data, std::index_sequence_for<Values...>());
    }

private:
    template <size_t... i>
    static auto Read(const std::vector<Boxed>& data, std::index_sequence<i...>) {
        if constexpr (sizeof...(i) == 1) {
            return (Value<Values>(data, i), ...);
        } else {
            return std::tuple<Values...>(Value<Values>(data, i)...);
        }
    }
    // Whoever sends an object must know what it is: the box keeps it by its base.
    template <class T>
    static constexpr bool IsKnown() {
        return !std::is_pointer_v<T> || std::is_convertible_v<T, Object*>;
    }
    template <class T>
    static T Value(const std::vector<Boxed>& data, size_t i) {
        return i < data.size() ? data[i].Get<T>() : T();
    }
};

}  // namespace keepfront
