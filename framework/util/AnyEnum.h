/*
 * Holds an enumeration value together with the identity of its type, so that values of unrelated
 * enumerations can share one variable or one hashed container. As gives the value back only to
 * those who ask for the type it was made from.
 */
#pragma once

#include "engine/core/Hash.h"

#include <cstdint>
#include <optional>
#include <typeinfo>

namespace keepfront {

// One value of any enumeration. Equal numbers of different enumerations are different.
class AnyEnum {
public:
    template <class E>
    requires std::is_enum_v<E> AnyEnum(E value) : type(&typeid(E)), value(static_cast<int32_t>(value)) {}

    const std::type_info* Type() const { return type; }
    template <class E>
    bool Is() const {
        return type == &typeid(E);
    }
    template <class E>
    std::optional<E> As() const {
        return Is<E>() ? std::optional(static_cast<E>(value)) : std::nullopt;
    }

    bool operator==(const AnyEnum&) const = default;
    // Mixes in the type as equality does, so that equal numbers of two enumerations needn't
    // collide.
    size_t Hash() const { return MixHash(std::hash<const void*>()(type), std::hash<int32_t>()(value)); }

private:
    const std::type_info* type;
    int32_t value;
};

}  // namespace keepfront
