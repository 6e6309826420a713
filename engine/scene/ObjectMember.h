#pragma once

#include "engine/scene/ComponentType.h"

namespace keepfront {

// What an object in a template says itself, but one of its components takes: {"size": [88, 88]} instead of a
// component with that field. The object gets the component if need be.
struct ObjectMember {
    std::string_view name;
    const ComponentType* type;
    void (*read)(const JsonReader& from, Component& component);
};

// In the order in which they are read, whatever the order in the template.
const std::vector<ObjectMember>& ObjectMembers();
bool RegisterObjectMembers(std::initializer_list<ObjectMember> members);

}  // namespace keepfront
