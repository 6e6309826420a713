#pragma once

#include "engine/core/Asset.h"
#include "engine/render/Properties.h"
#include "engine/render/Shader.h"

namespace keepfront {

// A shader with its values. Renderers that share a material take a copy of their own before they change it.
class Material : public Asset, public Properties {
public:
    // Its place in the order of drawing: up to 2500 solid, above seen through.
    static constexpr int SolidQueue = 2000, LastSolidQueue = 2500;
    int queue = SolidQueue;
    bool IsSolid() const { return queue <= LastSolidQueue; }

    Material() = default;
    explicit Material(const std::string& shader);
    explicit Material(Shader* shader);
    std::unique_ptr<Material> Copy() const;

    // Nothing when it could not be loaded; it is then drawn in a colour that nobody overlooks.
    Shader* GetShader() const { return shader; }

    // content/NAME.json: {"shader": "World", "queue": 2000, "keywords": ["_CLEAR"], "values": {"_Height": 1,
    // "_Tint": [1, 0.5, 0, 1], "_Map": "textures/sand"}}
    static std::unique_ptr<Material> LoadAsset(const std::string& path);

private:
    Ref<Shader> shader;
};

}  // namespace keepfront
