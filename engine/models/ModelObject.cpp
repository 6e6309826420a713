#include "engine/models/ModelObject.h"

#include "engine/core/ProcessState.h"
#include "engine/models/Model.h"

namespace keepfront {

struct PartMeshes {
    std::unordered_map<const ModelPart*, std::unique_ptr<Mesh>> meshes;
};
static ProcessState<PartMeshes> parts;

static Mesh* MeshOf(const ModelPart& part) {
    auto& mesh = parts->meshes[&part];
    if (!mesh) mesh = std::make_unique<Mesh>(part.mesh);
    return mesh.get();
}

SceneObject& PlaceModel(std::string_view name, std::string_view palette, bool stands, int32_t seed,
                        Transform* parent) {
    const Model* model = FindModel(name, palette, seed);
    std::vector<SceneObject*> made;
    for (const ModelPart& part : model->parts) {
        bool isRoot = made.empty();
        SceneObject* object = SceneObject::Create(isRoot ? std::string(name) : part.name,
                                                  isRoot ? parent : &made.at(part.parent)->transform);
        object->transform.SetLocalPosition(part.pivot);
        object->transform.SetLocalRotation(part.rest);
        if (!part.mesh.indices.empty()) {
            object->Add<MeshRenderer>([&](MeshRenderer& renderer) {
                renderer.mesh = MeshOf(part);
                renderer.shadow = stands && isRoot ? Shadow::Still : Shadow::Moving;
            });
        }
        made.push_back(object);
    }
    return *made.front();
}

}  // namespace keepfront
