#include "engine/render/Mesh.h"

#include <glm/gtc/matrix_inverse.hpp>

namespace keepfront {

void Mesh::SetData(MeshData data) {
    this->data = std::move(data);
    card.reset();
}

MeshData Merge(std::span<const PlacedMesh> parts) {
    MeshData whole;
    for (const auto& [mesh, place] : parts) {
        uint32_t first = static_cast<uint32_t>(whole.vertices.size());
        glm::mat3 turn = glm::inverseTranspose(glm::mat3(place));
        for (Vertex vertex : mesh->vertices) {
            vertex.position = Vector3(place * Vector4(vertex.position, 1));
            vertex.normal = glm::normalize(turn * vertex.normal);
            whole.vertices.push_back(vertex);
        }
        // A mirrored place turns the triangles inside out.
        bool mirrored = glm::determinant(glm::mat3(place)) < 0;
        for (size_t i = 0; i + 2 < mesh->indices.size(); i += 3) {
            const uint32_t* corner = &mesh->indices[i];
            whole.indices.insert(whole.indices.end(), {first + corner[0], first + corner[mirrored ? 2 : 1],
                                                       first + corner[mirrored ? 1 : 2]});
        }
        Bounds bounds = Placed(mesh->bounds, place);
        first == 0 ? (void)(whole.bounds = bounds) : whole.bounds.Enclose(bounds);
    }
    return whole;
}

Bounds Placed(const Bounds& bounds, const Matrix& place) {
    glm::mat3 turn(place);
    for (int i = 0; i < 3; i++) turn[i] = glm::abs(turn[i]);
    return {Vector3(place * Vector4(bounds.center, 1)), turn * bounds.extents};
}

}  // namespace keepfront
