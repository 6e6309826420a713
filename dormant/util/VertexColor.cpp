/*
 * Paints a copy of the mesh found at waking, so the original stays unchanged and a later
 * UpdateMesh starts from it again.
 */
#include "dormant/util/VertexColor.h"

#include "game/board/mesh/GroundMesh.h"

namespace keepfront {

COMPONENT(VertexColor)

void VertexColor::OnWake() {
    renderer = Get<MeshRenderer>();
    if (renderer) originalMesh = renderer->mesh;
}

void VertexColor::UpdateMesh() {
    // Set only where there is a renderer, so this check covers both.
    if (!originalMesh) return;
    MeshData colored = originalMesh->Data();
    for (Vertex& vertex : colored.vertices) vertex.paint = PaintOf(color);
    mesh.SetData(std::move(colored));
    renderer->mesh = &mesh;
}

}  // namespace keepfront
