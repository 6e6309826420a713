#pragma once

// Enumerations that know their names:
//
//     ENUM(ZoneShape, NoPath, L, StraigthLine, T, X)
//     ENUM(LogLevel, Unknown = 0, Warning = 4, Error = 8)
//
//     NameOf(ZoneShape::L)                  "L"
//     ValueOf<ZoneShape>("L")               ZoneShape::L
//     for (auto& item : EnumItems<ZoneShape>()) item.name, item.value

#include "engine/core/Repeat.h"

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <type_traits>

namespace keepfront {

template <class E>
struct EnumItem {
    E value;
    std::string_view name;
};

// Swallows the "= 3" behind an enumerator, so that a list of declarations is also a list of values.
template <class E>
struct EnumValue {
    E value;
    constexpr EnumValue(E value) : value(value) {}
    template <class T>
    constexpr EnumValue operator=(T) const {
        return *this;
    }
};

constexpr std::string_view FirstWord(std::string_view text) {
    return text.substr(0, text.find_first_of(" ="));
}

#define ENUM(Name, ...)                                                                      \
    enum class Name : int32_t { __VA_ARGS__ };                                               \
    constexpr auto ItemsOfEnum(Name) {                                                       \
        using enum Name;                                                                     \
        using Value = ::keepfront::EnumValue<Name>;                                          \
        return std::to_array<::keepfront::EnumItem<Name>>({REPEAT(ENUM_ITEM, __VA_ARGS__)}); \
    }
#define ENUM_ITEM(item) {((Value)item).value, ::keepfront::FirstWord(#item)},

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) {
    ItemsOfEnum(e);
};

template <NamedEnum E>
inline constexpr auto ItemsOf = ItemsOfEnum(E{});

template <NamedEnum E>
constexpr std::span<const EnumItem<E>> EnumItems() {
    return ItemsOf<E>;
}

// Without a text for a value that has no name.
template <NamedEnum E>
constexpr std::string_view NameOf(E value) {
    for (auto& item : ItemsOf<E>) {
        if (item.value == value) return item.name;
    }
    return {};
}

template <NamedEnum E>
constexpr std::optional<E> ValueOf(std::string_view name) {
    for (auto& item : ItemsOf<E>) {
        if (item.name == name) return item.value;
    }
    return {};
}

// Lets an enumeration serve as a set of bits.
#define FLAGS(Name)                                                                    \
    constexpr Name operator|(Name a, Name b) { return Name(int32_t(a) | int32_t(b)); } \
    constexpr Name operator&(Name a, Name b) { return Name(int32_t(a) & int32_t(b)); } \
    constexpr Name operator~(Name a) { return Name(~int32_t(a)); }                     \
    constexpr Name& operator|=(Name& a, Name b) { return a = a | b; }                  \
    constexpr Name& operator&=(Name& a, Name b) { return a = a & b; }

}  // namespace keepfront
