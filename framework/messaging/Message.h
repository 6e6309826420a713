#pragma once

#include "engine/core/Object.h"
#include "framework/util/AnyEnum.h"

#include <any>
#include <string>
#include <variant>
#include <vector>

namespace keepfront {

// What has happened: one value of any enumeration.
//
//     if (message == GameplayEvent::WaveBegin) ...
//     if (auto event = message.As<FtueEvent>()) switch (*event) ...
using Message = AnyEnum;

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
