/*
 * Builds two kinds of gradient out of vertex colours, which are blended across each triangle, and
 * turns an object by the frame. Shade recolours the far corners of one quad; Glow sets rings of
 * falling alpha round a bright middle. Both append to the mesh, so they count from the vertices
 * that are already there.
 */
#include "ui/parts/kit/Shade.h"

#include "engine/core/Time.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

COMPONENT(Glow)
COMPONENT(Shade)
COMPONENT(Turning)

void Shade::Fill(UiMesh& mesh) const {
    Rect place = GetRectTransform().GetRect();
    size_t first = mesh.vertices.size();
    mesh.AddQuad(place, {}, GetColor());
    for (size_t i = first; i < mesh.vertices.size(); i++) {
        Vector2 at = mesh.vertices[i].position;
        // Upright, the far side is the lower one: with y at -50 and a height of 100, corners below
        // 0 take the second colour.
        bool isFar = isUpright ? at.y < place.y + place.height / 2 : at.x > place.x + place.width / 2;
        if (isFar) mesh.vertices[i].color = to;
    }
}

void Glow::Fill(UiMesh& mesh) const {
    constexpr int Sides = 32;
    constexpr std::array<Vector2, 4> Rings = {
        {{0.2f, 0.8f}, {0.45f, 0.35f}, {0.7f, 0.1f}, {1, 0}}};  // out, bright
    Rect place = GetRectTransform().GetRect();
    // Half the size on each axis, which makes the rings ovals in a place that isn't square.
    Vector2 half(place.width / 2, place.height / 2), middle = Vector2(place.x, place.y) + half;
    auto first = static_cast<uint16_t>(mesh.vertices.size());
    mesh.vertices.push_back({.position = middle, .color = GetColor()});
    for (int side = 0; side < Sides; side++) {
        float turn = 2 * Pi * static_cast<float>(side) / Sides;
        for (Vector2 ring : Rings) {
            Color color = GetColor();
            color.a *= ring.y;
            mesh.vertices.push_back(
                {.position = middle + half * ring.x * Vector2(std::sin(turn), std::cos(turn)),
                 .color = color});
        }
    }
    constexpr int Count = static_cast<int>(Rings.size());
    auto corner = [&](int side, int ring) {
        // The remainder closes the circle: side 32 is side 0 again. Side 1, ring 2 lies at first +
        // 7.
        return static_cast<uint16_t>(first + 1 + side % Sides * Count + ring);
    };
    for (int side = 0; side < Sides; side++) {
        // A fan round the middle, then two triangles for each field between neighbouring rings.
        mesh.AddTriangle(first, corner(side, 0), corner(side + 1, 0));
        for (int ring = 0; ring + 1 < Count; ring++) {
            mesh.AddTriangle(corner(side, ring), corner(side, ring + 1), corner(side + 1, ring + 1));
            mesh.AddTriangle(corner(side, ring), corner(side + 1, ring + 1), corner(side + 1, ring));
        }
    }
}

void Turning::OnUpdate() {
    GetTransform().SetLocalRotation(GetTransform().LocalRotation() * Euler(0, 0, speed * Time::RealDelta()));
}

}  // namespace keepfront
