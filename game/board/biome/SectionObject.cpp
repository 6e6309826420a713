#include "game/board/biome/SectionObject.h"

#include "engine/models/Model.h"

namespace keepfront {

COMPONENT(SectionObject)

void SectionObject::OnWake() {
    SceneObject& object = GetObject();
    renderer = object.transform.ChildCount() ? object.GetInChildren<MeshRenderer>(true) : Get<MeshRenderer>();
    if (!renderer || model.empty()) return;
    // The ground stands still, so that only the model's first part counts.
    renderer->SetOwnMesh(FindModel(model, palette)->parts.front().mesh);
}

}  // namespace keepfront
