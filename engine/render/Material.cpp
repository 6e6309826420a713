/*
 * Builds materials from a shader, a shader's name, a JSON file or another material. LoadAsset lets
 * the constructor find the shader and take its queue, then lays the file's own queue, keywords and
 * values over that. A missing shader or texture is logged and the material still comes out, while
 * broken JSON gives nothing.
 */
#include "engine/render/Material.h"

#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/render/Texture.h"

#include <nlohmann/json.hpp>

namespace keepfront {

Material::Material(const std::string& shader) : Material(Assets::Load<Shader>(shader)) {
    if (!this->shader) Log::Error("shaders/{}.glsl: no such shader", shader);
}

Material::Material(Shader* shader) : shader(shader) {
    if (shader) queue = shader->queue;
}

std::unique_ptr<Material> Material::Copy() const {
    auto copy = std::make_unique<Material>();
    // Assigns only the values and keywords. The rest follows by hand, so a new field of Material
    // needs its own line here.
    static_cast<Properties&>(*copy) = *this;
    copy->name = name;
    copy->queue = queue;
    copy->shader = shader;
    return copy;
}

static void ReadValue(Material& material, const std::string& name, const Json& value,
                      const std::string& file) {
    if (value.is_number()) {
        material.SetFloat(name, value);
        // The file doesn't say which kind the shader reads, so both are set: 2.7 is kept as 2.7
        // and as 2.
        material.SetInt(name, static_cast<int32_t>(value.get<float>()));
    } else if (value.is_array()) {
        Vector4 vector{0};
        for (size_t i = 0; i < value.size() && i < 4; i++) vector[static_cast<int>(i)] = value[i];
        material.SetVector(name, vector);
    } else if (value.is_string()) {
        Texture* texture = Assets::Load<Texture>(value);
        if (!texture) Log::Error("{}: {}: no texture '{}'", file, name, value.get<std::string>());
        material.SetTexture(name, texture ? texture : Texture::Missing());
    }
}

std::unique_ptr<Material> Material::LoadAsset(const std::string& path) {
    std::string file = path + ".json";
    auto text = ReadFile(Folders::Content() / file);
    if (!text) return nullptr;
    try {
        Json json = Json::parse(*text);
        auto material = std::make_unique<Material>(json.at("shader").get<std::string>());
        // Without a slash rfind gives npos, and adding 1 wraps round to 0, so the whole path
        // becomes the name.
        material->name = path.substr(path.rfind('/') + 1);
        material->queue = json.value("queue", material->queue);
        for (const std::string keyword : json.value("keywords", Json::array()))
            material->EnableKeyword(keyword);
        // Needs a variable of its own, because items() only refers to the object it walks through.
        Json values = json.value("values", Json::object());
        for (const auto& [name, value] : values.items()) {
            ReadValue(*material, name, value, file);
        }
        return material;
    } catch (const Json::exception& problem) {
        Log::Error("{}: {}", file, problem.what());
        return nullptr;
    }
}

}  // namespace keepfront
