/*
 * Builds a flat mesh of two opposite quads and, each frame, sets it on the model's lamp with a
 * heading that advances steadily.
 */
#include "presentation/buildings/LampBeam.h"

#include "engine/core/Time.h"
#include "presentation/buildings/TurningSign.h"

namespace keepfront {

COMPONENT(LampBeam)

// Two quads from the lamp to either side. The shader gives them their length and width.
static MeshData Fans() {
    MeshData mesh;
    for (float end : {-1.0f, 1.0f}) {
        auto first = static_cast<uint32_t>(mesh.vertices.size());
        for (Vector2 corner : {Vector2(-1, 0.001f), Vector2(1, 0.001f), Vector2(1, 1), Vector2(-1, 1)})
            mesh.vertices.push_back({.position = {corner.x, 0, corner.y * end}});
        // Two triangles a quad, offset by the vertices already there: the second quad uses 4, 5, 6
        // and 4, 6, 7.
        for (uint32_t corner : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(first + corner);
    }
    // Much larger than the vertices, since the shader stretches them and the bounds must still
    // hold the result.
    mesh.bounds = {Vector3(0), Vector3(20)};
    return mesh;
}

void LampBeam::OnWake() {
    GetObject().Add<MeshRenderer>([this](MeshRenderer& fans) {
        fans.SetOwnMesh(Fans());
        fans.shadow = Shadow::None;
        fans.SetSharedMaterial(material);
    });
}

void LampBeam::OnLateUpdate() {
    // At 9 degrees a second a round takes 40 s. The heading goes on even while no lamp is found.
    heading = std::fmod(heading + pace * Time::Delta(), 360.0f);
    if (Transform* lamp = TurningSign::Find(*GetTransform().Parent()))
        GetTransform().SetPositionAndRotation(lamp->Position(), Yaw(heading));
}

}  // namespace keepfront
