/*
 * Writes a value of any shader type into a set of properties, choosing the matching setter by the
 * type the variant holds at that moment.
 */
#include "dormant/effects/ShaderProperty.h"

namespace keepfront {

namespace {

// std::visit needs an answer for each type in ShaderValue, so a type added there needs an operator
// here.
struct Setter {
    Properties& properties;
    PropertyId id;

    // Without its own overload a bool would be promoted to int and stored by SetInt.
    void operator()(bool value) const { properties.SetFloat(id, value ? 1 : 0); }
    void operator()(int32_t value) const { properties.SetInt(id, value); }
    // The bits stay the same, so 4294967295 is stored as -1.
    void operator()(uint32_t value) const { properties.SetInt(id, static_cast<int32_t>(value)); }
    void operator()(float value) const { properties.SetFloat(id, value); }
    void operator()(const Vector2& value) const { properties.SetVector(id, {value.x, value.y, 0, 0}); }
    void operator()(const Vector3& value) const { properties.SetVector(id, Vector4(value, 0)); }
    void operator()(const Vector4& value) const { properties.SetVector(id, value); }
    void operator()(const Color& value) const { properties.SetColor(id, value); }
    void operator()(const Ref<SceneObject>&) const {}
};

}  // namespace

void ShaderProperty::Set(Properties& properties, PropertyId id, const ShaderValue& value) {
    std::visit(Setter{properties, id}, value);
}

}  // namespace keepfront
