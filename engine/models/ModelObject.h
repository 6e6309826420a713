#pragma once

#include "engine/render/MeshRenderer.h"

#include <string_view>

namespace keepfront {

// A model in the scene: an object for each of its parts, named like it, one below the other. All models of
// the same name, palette and seed share their meshes.
//
// What `stands` keeps its place, and so does its shadow; only parts that turn throw one that moves.
SceneObject& PlaceModel(std::string_view name, std::string_view palette, bool stands, int32_t seed = 0,
                        Transform* parent = nullptr);

}  // namespace keepfront
