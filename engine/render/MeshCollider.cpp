/*
 * Finds where a ray meets the triangles of the meshes under an object. Hit tries the box first,
 * and only a ray that meets it goes on to WayTo, mesh by mesh, for the nearest triangle. A ray
 * that meets the box but no triangle hits nothing.
 */
#include "engine/render/MeshCollider.h"

#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"

#include <glm/gtx/intersect.hpp>

namespace keepfront {

COMPONENT(MeshCollider)

// In parts of the ray's length, which stays 1 in the world however the mesh is scaled.
static float WayTo(const MeshData& mesh, const Vector3& origin, const Vector3& way) {
    // Stands for no hit, here and in Hit, so that std::min needs no special case.
    float nearest = std::numeric_limits<float>::max();
    auto corner = [&](size_t index) -> const Vector3& { return mesh.vertices[mesh.indices[index]].position; };
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        Vector2 inside;
        float distance;
        if (glm::intersectRayTriangle(origin, way, corner(i), corner(i + 1), corner(i + 2), inside,
                                      distance) &&
            distance > 0)
            nearest = std::min(nearest, distance);
    }
    return nearest;
}

std::optional<float> MeshCollider::Hit(const Ray& ray) const {
    std::optional<float> box = BoxCollider::Hit(ray);
    if (!box || !meshes) return box;
    float nearest = std::numeric_limits<float>::max();
    for (const MeshRenderer* one : meshes->GetAllInChildren<MeshRenderer>()) {
        if (one->shadow == Shadow::None || !one->mesh || !one->IsWorking()) continue;
        // The direction isn't made length 1 again. In a mesh scaled by 2 it becomes 0.5 long, so a
        // triangle 3 local units away gives 6, the distance in the world.
        Matrix toLocal = glm::inverse(one->GetTransform().ToWorld());
        nearest = std::min(nearest, WayTo(one->mesh->Data(), Vector3(toLocal * Vector4(ray.origin, 1)),
                                          Vector3(toLocal * Vector4(ray.direction, 0))));
    }
    if (nearest == std::numeric_limits<float>::max()) return {};
    return nearest;
}

}  // namespace keepfront
