/*
 * Appends quads and triangles to a mesh of the interface, as corners and indices into them.
 */
#include "engine/ui/UiMesh.h"

namespace keepfront {

void UiMesh::AddQuad(const Rect& place, const Rect& picture, const Color& color, UiInk ink) {
    auto first = static_cast<uint16_t>(vertices.size());
    for (Vector2 corner : {Vector2(0, 0), Vector2(0, 1), Vector2(1, 1), Vector2(1, 0)}) {
        UiVertex vertex{.position = {place.x + corner.x * place.width, place.y + corner.y * place.height},
                        .color = color,
                        .ink = static_cast<float>(ink)};
        // A negative height turns the picture over, which is how Sprite::Picture gives its place.
        vertex.uv[0] = {picture.x + corner.x * picture.width, picture.y + corner.y * picture.height, 0, 0};
        vertices.push_back(vertex);
    }
    // Both triangles share the diagonal from the first corner to the third and turn the same way.
    AddTriangle(first, first + 1, first + 2);
    AddTriangle(first, first + 2, first + 3);
}

void UiMesh::AddTriangle(uint16_t a, uint16_t b, uint16_t c) { indices.insert(indices.end(), {a, b, c}); }

}  // namespace keepfront
