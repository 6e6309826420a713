/*
 * Helpers for laying out interface elements: MakeSheet builds a full-size child, PlaceIn measures
 * an element in another one's space, and WayInto uses that measure to find the shift that brings
 * it inside.
 */
#include "ui/toolkit/views/RectTransformExtensions.h"

#include "engine/scene/Layers.h"
#include "engine/ui/Canvas.h"

namespace keepfront {

SceneObject& MakeSheet(std::string name, Transform& parent, std::optional<int> sortingOrder) {
    SceneObject* sheet = SceneObject::Create(std::move(name), &parent);
    sheet->layer = Layers::UI;
    sheet->Add<RectTransform>()->FillParent();
    if (sortingOrder) {
        sheet->Add<Canvas>([&](Canvas& made) {
            made.overrideSorting = true;
            made.sortingOrder = *sortingOrder;
        });
    }
    return *sheet;
}

Rect PlaceIn(const RectTransform& space, const RectTransform& element) {
    // The limits start the wrong way round, so the first corner sets both. All corners count
    // because a turned element needs the box around it.
    Vector2 low(1e9f), high(-1e9f);
    for (const Vector3& corner : element.WorldCorners()) {
        Vector2 at = space.GetTransform().InverseTransformPoint(corner);
        low = glm::min(low, at);
        high = glm::max(high, at);
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Vector2 WayInto(const RectTransform& room, const RectTransform& element) {
    const Rect all = room.GetRect(), place = PlaceIn(room, element);
    // `up` would align the lower edges and `down` the upper ones. In a room from 0 to 100, an
    // element at 90 with width 20 has -90 and -10 and moves by -10. If it fits already, 0 lies
    // between the two and it stays.
    const Vector2 up(all.x - place.x, all.y - place.y),
        down = up + Vector2(all.width - place.width, all.height - place.height);
    return {std::max(std::min(down.x, 0.0f), up.x), std::min(std::max(up.y, 0.0f), down.y)};
}

}  // namespace keepfront
