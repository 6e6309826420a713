#pragma once

// What the engine knows of a component's class: how to make one, its fields, and what events may call on it.
//
//     COMPONENT(WarmingCard)            in a source file: templates may name the class
//     ACTIONS(Open, SetVolume)          in the class: event bindings in templates may name these operations

#include "engine/core/Json.h"
#include "engine/core/TypeName.h"
#include "engine/scene/Component.h"

#include <functional>
#include <span>
#include <string_view>
#include <variant>
#include <vector>

namespace keepfront {

// The one argument that a binding may carry.
using Argument = std::variant<std::monostate, bool, int32_t, float, std::string>;

struct Action {
    std::string_view name;
    std::function<void(Component&, const Argument&)> call;
    Argument example;  // of the kind that the operation takes

    // An argument of another kind gives way to the operation's default: nothing, zero, false.
    void Call(Component& component, const Argument& argument) const {
        call(component, argument.index() == example.index() ? argument : example);
    }
};

struct ComponentType {
    std::string name;
    Component* (*create)();
    void* (*self)(Component*);  // the address that the fields expect
    std::span<const Field> fields;
    void (*copy)(const Component& from, Component& to);  // what the fields hold
    void (*relink)(Component&, const Copies&);
    std::vector<Action> actions;
    bool isSingle;  // an object has one at most: static constexpr bool IsSingle = true

    const Action* FindAction(std::string_view name) const;
};

#define ACTIONS(...)                         \
    template <class Each>                    \
    static void EachAction(Each&& each) {    \
        REPEAT(ACTION_OF_CLASS, __VA_ARGS__) \
    }
#define ACTION_OF_CLASS(action) each(#action, [](auto of) { return &decltype(of)::type::action; });

template <class T, class C, class R>
Action ActionOf(const char* name, R (C::*method)()) {
    return {name, [method](Component& c, const Argument&) { (static_cast<T&>(c).*method)(); }, {}};
}
template <class T, class C, class R, class A>
Action ActionOf(const char* name, R (C::*method)(A)) {
    using Value = std::remove_cvref_t<A>;
    return {name,
            [method](Component& c, const Argument& a) { (static_cast<T&>(c).*method)(std::get<Value>(a)); },
            Value()};
}

template <class T>
std::vector<Action> ActionsOf() {
    std::vector<Action> all;
    auto add = [&](const char* name, auto method) {
        all.push_back(ActionOf<T>(name, method(std::type_identity<T>())));
    };
    if constexpr (requires { T::EachAction(add); }) T::EachAction(add);
    return all;
}

template <class T>
void CopyFields(const T& from, T& to) {
    T::EachField([&](const char*, auto get) {
        if constexpr (std::is_copy_assignable_v<std::remove_reference_t<decltype(get(to))>>)
            get(to) = get(from);
    });
}

template <class T>
const ComponentType& TypeOf() {
    static const ComponentType type{
        .name = TypeName(typeid(T)),
        .create = []() -> Component* { return new T(); },
        .self = [](Component* one) -> void* { return static_cast<T*>(one); },
        .fields =
            [] {
                if constexpr (Described<T>) {
                    return FieldsOf<T>();
                } else {
                    return std::span<const Field>();
                }
            }(),
        .copy =
            [](const Component& from, Component& to) {
                if constexpr (Described<T>) CopyFields(static_cast<const T&>(from), static_cast<T&>(to));
            },
        .relink = [](Component& one, const Copies& copies) { Relink(static_cast<T&>(one), copies); },
        .actions = ActionsOf<T>(),
        .isSingle = requires {T::IsSingle;
}
,
};  // namespace keepfront
return type;
}

const ComponentType* FindComponentType(std::string_view name);
bool RegisterComponentType(const ComponentType& type);

#define COMPONENT(Class) \
    [[maybe_unused]] static const bool registered##Class = RegisterComponentType(TypeOf<Class>());

}  // namespace keepfront
