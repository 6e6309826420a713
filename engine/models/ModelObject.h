#pragma once

#include "engine/models/Model.h"
#include "engine/render/MeshRenderer.h"

#include <string_view>

namespace keepfront {

// How a model is put into the scene. What `stands` keeps its place, and so does its shadow; only parts that
// turn throw one that moves.
struct ModelPlacing {
    std::string_view palette;
    bool stands = false;
    Material* material = nullptr;
    int32_t seed = 0;
    Transform* parent = nullptr;
};

// Whoever shows the part shares its mesh.
Mesh* MeshOf(const ModelPart& part);

// An object for each part of the model, named like it, one below the other. Models of the same name, palette
// and seed share their meshes.
SceneObject& PlaceModel(std::string_view name, const ModelPlacing& placing);

}  // namespace keepfront
