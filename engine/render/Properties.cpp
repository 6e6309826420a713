/*
 * Gives names lasting numbers and keeps shader values under them. A PropertyId looks its name up
 * once, at construction; after that Properties compares only numbers, searching a short list from
 * front to back. Setters go through Put, which adds what is missing, and getters through Get,
 * which adds nothing.
 */
#include "engine/render/Properties.h"

#include "engine/core/ProcessState.h"

namespace keepfront {

// Names keep their numbers for good, so that constants made before the program began stay true in the next
// one.
struct PropertyNames {
    std::map<std::string, int32_t, std::less<>> numbers;
    // Points to the keys of the map, which stay where they are as it grows.
    std::vector<const std::string*> names;
};

static PropertyNames& Names() {
    // Made at the first call, so that constants in other files can ask for numbers before main
    // begins.
    static PropertyNames names;
    return names;
}

PropertyId::PropertyId(std::string_view name) {
    PropertyNames& all = Names();
    auto known = all.numbers.find(name);
    if (known == all.numbers.end()) {
        // The number is the place in names, so both must grow together.
        known = all.numbers.emplace(name, static_cast<int32_t>(all.names.size())).first;
        all.names.push_back(&known->first);
    }
    number = known->second;
}

const std::string& PropertyId::Name() const { return *Names().names[number]; }

Color Properties::GetColor(PropertyId id) const {
    const Vector4& v = GetVector(id);
    return {v.x, v.y, v.z, v.w};
}

void Properties::EnableKeyword(PropertyId keyword, bool enabled) {
    if (enabled == IsKeywordEnabled(keyword)) return;
    enabled ? keywords.push_back(keyword) : (void)std::erase(keywords, keyword);
}

bool Properties::IsKeywordEnabled(PropertyId keyword) const {
    return std::ranges::find(keywords, keyword) != keywords.end();
}

const Properties::Value* Properties::Find(PropertyId id) const {
    for (const Value& one : values) {
        if (one.id == id) return &one;
    }
    return nullptr;
}

Properties::Value& Properties::Put(PropertyId id) {
    if (const Value* known = Find(id)) return const_cast<Value&>(*known);
    // May move all values, so pointers and references from Find or the getters don't outlast
    // setting a new name.
    return values.emplace_back(Value{.id = id});
}

const Properties::Value& Properties::Get(PropertyId id) const {
    static const Value nothing{.id = ""};
    const Value* known = Find(id);
    return known ? *known : nothing;
}

Properties& Globals() {
    static ProcessState<Properties> globals;
    return *globals;
}

}  // namespace keepfront
