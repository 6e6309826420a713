#pragma once

// A class that is saved, authored or copied names its fields once:
//
//     struct Shot {
//         float damage = 1;
//         std::vector<std::string> targets;
//         FIELDS(damage, targets)
//     };
//
// FIELDS_OF(Base, ...) adds to those of a base class.

#include "engine/core/Repeat.h"

namespace keepfront {

#define FIELDS(...)                                       \
    template <class Each>                                 \
    static void EachField([[maybe_unused]] Each&& each) { \
        REPEAT(FIELD_OF_CLASS, __VA_ARGS__)               \
    }
#define FIELDS_OF(Base, ...)                \
    template <class Each>                   \
    static void EachField(Each&& each) {    \
        Base::EachField(each);              \
        REPEAT(FIELD_OF_CLASS, __VA_ARGS__) \
    }
#define FIELD_OF_CLASS(field) \
    each(                     \
        #field, [](auto& self) -> auto& { return self.field; });

struct FieldCounter {
    void operator()(const char*, auto) const {}
};

template <class T>
concept Described = requires {
    T::EachField(FieldCounter{});
};

}  // namespace keepfront
