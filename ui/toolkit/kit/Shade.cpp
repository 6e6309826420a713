/*
 * Draws a quad that blends between two colours along its height or width, and turns elements at a
 * steady speed in real time.
 */
#include "ui/toolkit/kit/Shade.h"

#include "engine/core/Time.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

COMPONENT(Shade)
COMPONENT(Turning)

void Shade::Fill(UiMesh& mesh) const {
    Rect place = GetRectTransform().GetRect();
    size_t first = mesh.vertices.size();
    mesh.AddQuad(place, {}, GetColor());
    for (size_t i = first; i < mesh.vertices.size(); i++) {
        Vector2 at = mesh.vertices[i].position;
        // Upright, the lower corners take the second colour; else, with x from 0 to 100, those
        // beyond 50.
        bool isFar = isUpright ? at.y < place.y + place.height / 2 : at.x > place.x + place.width / 2;
        if (isFar) mesh.vertices[i].color = to;
    }
}

void Turning::OnUpdate() {
    GetTransform().SetLocalRotation(GetTransform().LocalRotation() * Euler(0, 0, speed * Time::RealDelta()));
}

}  // namespace keepfront
