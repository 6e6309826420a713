#pragma once

#include "engine/core/Object.h"

#include <any>
#include <optional>
#include <string>
#include <typeinfo>
#include <variant>
#include <vector>

namespace keepfront {

// One value of any enumeration:
//
//     if (message == GameplayEvent::WaveBegin) ...
//     if (auto event = message.As<FtueEvent>()) switch (*event) ...
class Message {
public:
    template <class E>
    requires std::is_enum_v<E> Message(E value) : type(&typeid(E)), value(static_cast<int32_t>(value)) {}

    template <class E>
    bool Is() const {
        return type == &typeid(E);
    }
    template <class E>
    std::optional<E> As() const {
        return Is<E>() ? std::optional(static_cast<E>(value)) : std::nullopt;
    }
    bool operator==(const Message&) const = default;

private:
    friend class MessageRelay;
    const std::type_info* type;
    int32_t value;
};

// One thing that a message carries: a number, a text, a record, an object.
class Boxed {
public:
    template <class T>
    requires(!std::is_same_v<T, Boxed>) Boxed(T value) {
        if constexpr (std::is_convertible_v<T, Object*>) {
            content = Ref<Object>(static_cast<Object*>(value));
        } else if constexpr (std::is_convertible_v<T, std::string_view>) {
            content = std::any(std::string(value));
        } else {
            content = std::any(std::move(value));
        }
    }

    // As it was put in; another type raises an error. An object answers as any of its classes, and as nothing
    // when it is of another class or gone.
    template <class T>
    T Get() const {
        if constexpr (std::is_pointer_v<T>) {
            if (auto* object = std::get_if<Ref<Object>>(&content)) return dynamic_cast<T>(object->Get());
        }
        const std::any* value = std::get_if<std::any>(&content);
        return std::any_cast<T>(value ? *value : std::any());
    }

private:
    std::variant<Ref<Object>, std::any> content;
};

struct MessageData {
    Message message;
    std::vector<Boxed> data;
};

}  // namespace keepfront
