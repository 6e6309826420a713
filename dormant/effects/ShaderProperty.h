#pragma once

#include "engine/core/Enum.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"

#include <variant>

namespace keepfront {

ENUM(ShaderPropertyType, Bool, Int, Uint, Float, Vector2, Vector3, Vector4, Color, Transform)

// A value of each of these types, in their order.
using ShaderValue =
    std::variant<bool, int32_t, uint32_t, float, Vector2, Vector3, Vector4, Color, Ref<SceneObject>>;
inline ShaderPropertyType TypeOf(const ShaderValue& value) {
    return static_cast<ShaderPropertyType>(value.index());
}

// A value that a shader reads, or a keyword of it, as designers name it.
struct ShaderProperty {
    ShaderPropertyType type = ShaderPropertyType::Float;
    std::string name;
    FIELDS(type, name)

    PropertyId Id() const { return name; }
    void SetKeyword(Material& material, bool enabled) const { material.EnableKeyword(Id(), enabled); }
    void SetProperty(Properties& material, const ShaderValue& value) const { Set(material, Id(), value); }

    // Places are no values of a shader, and are left out.
    static void Set(Properties& properties, PropertyId id, const ShaderValue& value);
};

}  // namespace keepfront
