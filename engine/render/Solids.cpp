/*
 * Builds three small meshes and the matrices that put them into the world. Stick and Pebble give
 * Lathe an outline of radius and height, which it turns about z; Sign is written out by hand. The
 * meshes are kept in one shared state and callers only borrow them, so that many items can point
 * to the same mesh and differ by matrix alone.
 */
#include "engine/render/Solids.h"

#include "engine/core/ProcessState.h"
#include "engine/render/Camera.h"

namespace keepfront {

// Rings of points about z, joined by flat faces.
static MeshData Lathe(std::span<const Vector2> profile, int sides) {
    MeshData mesh;
    auto corner = [&](const Vector2& ring, int side) {
        float turn = 2 * Pi * static_cast<float>(side) / static_cast<float>(sides);
        return Vector3(ring.x * std::cos(turn), ring.x * std::sin(turn), ring.y);
    };
    for (size_t ring = 0; ring + 1 < profile.size(); ring++) {
        for (int side = 0; side < sides; side++) {
            std::array corners = {corner(profile[ring], side), corner(profile[ring], side + 1),
                                  corner(profile[ring + 1], side + 1), corner(profile[ring + 1], side)};
            // The diagonals are crossed, not two edges: where a ring has radius 0, two corners
            // coincide and an edge between them would have no direction.
            Vector3 normal = glm::normalize(glm::cross(corners[2] - corners[0], corners[3] - corners[1]));
            // Faces share no corners, since a shared one could hold only one normal and the edges
            // would look round. A stick has 3 bands of 6 faces, which makes 72 vertices.
            uint32_t first = static_cast<uint32_t>(mesh.vertices.size());
            for (const Vector3& place : corners) {
                mesh.vertices.push_back({.position = place, .normal = normal, .paint = {.glow = 32}});
                mesh.bounds.Enclose(place);
            }
            // In a left-handed world the outside of a face runs the other way round.
            for (uint32_t i : {0, 2, 1, 0, 3, 2}) mesh.indices.push_back(first + i);
        }
    }
    return mesh;
}

static MeshData Stick() {
    // The first and last points have radius 0, which closes both ends.
    constexpr Vector2 Profile[] = {{0, 0}, {0.5f, 0}, {0.5f, 1}, {0, 1}};
    return Lathe(Profile, 6);
}

static MeshData Pebble() {
    // The middle rings lie on the ball too: 0.43 and 0.25 give a distance of about 0.5 from the
    // centre.
    constexpr Vector2 Profile[] = {{0, -0.5f}, {0.43f, -0.25f}, {0.43f, 0.25f}, {0, 0.5f}};
    return Lathe(Profile, 7);
}

static MeshData Sign() {
    MeshData mesh;
    for (const Vector2& corner : {Vector2(-0.5f, -0.5f), {0.5f, -0.5f}, {0.5f, 0.5f}, {-0.5f, 0.5f}}) {
        mesh.vertices.push_back({.position = Vector3(corner, 0), .normal = -Forward, .paint = {.glow = 32}});
        mesh.bounds.Enclose(Vector3(corner, 0));
    }
    mesh.indices = {0, 1, 2, 0, 2, 3};
    return mesh;
}

struct Solids {
    Mesh stick{Stick()}, pebble{Pebble()}, sign{Sign()};
};
static ProcessState<Solids> solids;

const Mesh* StickMesh() { return &solids->stick; }
const Mesh* PebbleMesh() { return &solids->pebble; }
const Mesh* SignMesh() { return &solids->sign; }

Matrix Span(const Vector3& from, const Vector3& to, float width) {
    Matrix place = glm::mat4_cast(LookRotation(to - from));
    // The columns are the axes of the stick. It is 1 thick and 1 long, so x and y take the width
    // and z the distance, which brings its far end exactly to the second point.
    place[0] *= width;
    place[1] *= width;
    place[2] *= glm::distance(from, to);
    place[3] = Vector4(from, 1);
    return place;
}

Matrix FacingCamera(const Vector3& at, const Vector2& size) {
    const Camera* camera = Camera::Main();
    // The sign takes over the camera's rotation and lies parallel to its picture, rather than
    // turning towards the camera's position. Without a main camera it stays unturned.
    Matrix place = camera ? glm::mat4_cast(camera->GetTransform().Rotation()) : Matrix(1);
    place[0] *= size.x;
    place[1] *= size.y;
    place[3] = Vector4(at, 1);
    return place;
}

}  // namespace keepfront
