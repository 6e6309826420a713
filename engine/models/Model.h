#pragma once

#include "engine/render/MeshData.h"

#include <string>
#include <string_view>
#include <vector>

namespace keepfront {

// A piece of a model that moves as one. Its mesh lies round its own pivot.
struct ModelPart {
    std::string name;          // "head", "barrel"; mirrored and repeated parts share theirs
    int parent = -1;           // stands earlier in the list
    Vector3 pivot{};           // from the parent's pivot
    Quaternion rest = NoTurn;  // how it is turned when nothing moves it
    MeshData mesh;             // empty when the part only marks a place, such as "muzzle"

    Matrix Place() const;  // on its parent, when nothing moves it
};

// What a recipe became: its parts, first the one that all others hang on.
struct Model {
    std::vector<ModelPart> parts;
    Bounds bounds;  // of everything at rest

    const ModelPart* Find(std::string_view part) const;
    size_t Triangles() const;
};

// A model of content/models in the colors of a palette. Recipes with a palette of their own keep it; those
// that grow at random do so by `seed`. A model that is missing or broken is reported once, and a plain box
// stands in.
const Model* FindModel(std::string_view name, std::string_view palette, int32_t seed = 0);

}  // namespace keepfront
