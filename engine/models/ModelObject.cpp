/*
 * Puts a model into the scene as a tree of objects, one for each part. The meshes are made at
 * first use and kept by the address of their part, so a part must stay where it is as long as its
 * mesh is in use.
 */
#include "engine/models/ModelObject.h"

#include "engine/core/ProcessState.h"

namespace keepfront {

struct PartMeshes {
    std::unordered_map<const ModelPart*, std::unique_ptr<Mesh>> meshes;
};
static ProcessState<PartMeshes> parts;

Mesh* MeshOf(const ModelPart& part) {
    auto& mesh = parts->meshes[&part];
    if (!mesh) mesh = std::make_unique<Mesh>(part.mesh);
    return mesh.get();
}

SceneObject& PlaceModel(std::string_view name, const ModelPlacing& placing) {
    const Model* model = FindModel(name, placing.palette, placing.seed);
    std::vector<SceneObject*> made;
    for (const ModelPart& part : model->parts) {
        bool isRoot = made.empty();
        // A parent stands earlier in the list, so its object already exists. The first part has
        // none and hangs on the placing's parent.
        SceneObject* object = SceneObject::Create(isRoot ? std::string(name) : part.name,
                                                  isRoot ? placing.parent : &made.at(part.parent)->transform);
        object->transform.SetLocalPosition(part.pivot);
        object->transform.SetLocalRotation(part.rest);
        // A part that only marks a place gets an object but no renderer.
        if (!part.mesh.indices.empty()) {
            object->Add<MeshRenderer>([&](MeshRenderer& renderer) {
                renderer.mesh = MeshOf(part);
                renderer.shadow = placing.stands && isRoot ? Shadow::Still : Shadow::Moving;
                renderer.SetSharedMaterial(placing.material);
            });
        }
        made.push_back(object);
    }
    return *made.front();
}

}  // namespace keepfront
