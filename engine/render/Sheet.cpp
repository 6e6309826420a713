/*
 * Appends one coloured rectangle to a mesh that may already hold others: four corners, six indices
 * counted from the first new corner, and bounds that grow along.
 */
#include "engine/render/Sheet.h"

namespace keepfront {

void AddQuad(MeshData& sheet, const Rect& place, const Rect& picture, const Color& color) {
    // The half rounds to the nearest step: 0.5 becomes 128. Without the clamp, brighter colours
    // would not fit into a byte.
    auto byte = [](float value) { return static_cast<uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
    Paint paint{byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
    uint32_t first = static_cast<uint32_t>(sheet.vertices.size());
    for (Vector2 corner : {Vector2(0, 0), Vector2(1, 0), Vector2(1, 1), Vector2(0, 1)}) {
        Vector3 at(place.x + corner.x * place.width, place.y + corner.y * place.height, 0);
        Vector3 from(picture.x + corner.x * picture.width, picture.y + corner.y * picture.height, 0);
        sheet.vertices.push_back({.position = at, .normal = from, .paint = paint});
        // The first corner of an empty sheet sets the bounds anew.
        first == 0 && sheet.vertices.size() == 1 ? (void)(sheet.bounds = {at, {}}) : sheet.bounds.Enclose(at);
    }
    for (uint32_t i : {0, 1, 2, 0, 2, 3}) sheet.indices.push_back(first + i);
}

}  // namespace keepfront
