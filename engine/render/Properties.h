#pragma once

#include "engine/core/Math.h"
#include "engine/render/Texture.h"

#include <string>
#include <string_view>
#include <vector>

namespace keepfront {

// The number behind the name of a value that shaders read, "_Height". Keep it where a value is set every
// frame.
struct PropertyId {
    int32_t number;

    PropertyId(std::string_view name);
    PropertyId(const char* name) : PropertyId(std::string_view(name)) {}
    PropertyId(const std::string& name) : PropertyId(std::string_view(name)) {}
    const std::string& Name() const;
    bool operator==(const PropertyId&) const = default;
};

// Values and switches for shaders, by name. A material has them, and so has the whole picture: see Globals.
class Properties {
public:
    void SetFloat(PropertyId id, float value) { Put(id).vector = {value, 0, 0, 0}; }
    void SetInt(PropertyId id, int32_t value) { Put(id).whole = value; }
    void SetVector(PropertyId id, const Vector4& value) { Put(id).vector = value; }
    void SetColor(PropertyId id, const Color& value) {
        Put(id).vector = {value.r, value.g, value.b, value.a};
    }
    void SetVectors(PropertyId id, const std::vector<Vector4>& values) { Put(id).vectors = values; }
    void SetTexture(PropertyId id, Texture* texture) { Put(id).texture = texture; }

    // Zero, or nothing, when it was never set.
    float GetFloat(PropertyId id) const { return Get(id).vector.x; }
    int32_t GetInt(PropertyId id) const { return Get(id).whole; }
    const Vector4& GetVector(PropertyId id) const { return Get(id).vector; }
    Color GetColor(PropertyId id) const;
    const std::vector<Vector4>& GetVectors(PropertyId id) const { return Get(id).vectors; }
    Texture* GetTexture(PropertyId id) const { return Get(id).texture; }
    bool Has(PropertyId id) const { return Find(id) != nullptr; }

    // Keywords choose between the variants of a shader, "_INCONSTRUCTION".
    void EnableKeyword(PropertyId keyword, bool enabled = true);
    bool IsKeywordEnabled(PropertyId keyword) const;

    struct Value {
        PropertyId id;
        Vector4 vector{0};
        int32_t whole = 0;
        std::vector<Vector4> vectors;
        Ref<Texture> texture;
    };
    const Value* Find(PropertyId id) const;

private:
    std::vector<Value> values;
    std::vector<PropertyId> keywords;

    Value& Put(PropertyId id);
    const Value& Get(PropertyId id) const;
};

// What holds for all materials that don't say otherwise.
Properties& Globals();

}  // namespace keepfront
