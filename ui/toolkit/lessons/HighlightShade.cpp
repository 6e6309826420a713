/*
 * Each late update turns the highlight targets into rectangles in this element's own space, and
 * only a change in them marks the mesh as dirty. Fill then covers the element around these holes,
 * while Hits decides on its own which points the element claims.
 */
#include "ui/toolkit/lessons/FtueHighlighter.h"

namespace keepfront {

COMPONENT(HighlightShade)

// Elements move; the mesh is made anew only then.
void HighlightShade::OnLateUpdate() {
    seen.clear();
    auto* filter = Get<HighlightRaycastFilter>();
    for (const Ref<RectTransform>& one : filter->HighlightTargets()) {
        if (!one) continue;
        auto corners = one->WorldCorners();
        Vector2 low = GetTransform().InverseTransformPoint(corners[0]),
                size = Vector2(GetTransform().InverseTransformPoint(corners[2])) - low;
        seen.push_back({low.x, low.y, size.x, size.y});
    }
    if (seen == holes) return;
    // The old list lands in seen, whose storage serves the next update again.
    std::swap(seen, holes);
    SetVerticesDirty();
}

bool HighlightShade::Hits(const Vector2& local) const {
    Rect whole = GetRectTransform().GetRect();
    // With an element from (0, 0) to (1000, 600) and a free corner of 220 by 180, a point is let
    // through only where x is at least 780 and y at least 420.
    return local.x < whole.x + whole.width - freeCorner.x || local.y < whole.y + whole.height - freeCorner.y;
}

static bool Holds(const Rect& rect, const Vector2& point) {
    Vector2 way = point - Vector2(rect.x, rect.y);
    return way.x > 0 && way.y > 0 && way.x < rect.width && way.y < rect.height;
}

static void AddCorner(UiMesh& mesh, const Vector2& corner, const Vector2& inward, const Color& color) {
    auto first = static_cast<uint16_t>(mesh.vertices.size());
    for (Vector2 part : {Vector2(0, 0), Vector2(inward.x, 0), Vector2(0, inward.y)})
        mesh.vertices.push_back({.position = corner + part, .color = color});
    mesh.AddTriangle(first, first + 1, first + 2);
}

// The edges of all holes divide the element into fields; those outside the holes are filled, and the corners
// of the holes are cut.
void HighlightShade::Fill(UiMesh& mesh) const {
    Rect whole = GetRectTransform().GetRect();
    std::vector<float> columns{whole.x, whole.x + whole.width}, rows{whole.y, whole.y + whole.height};
    for (const Rect& hole : holes) {
        // Edges beyond the element are pulled onto its border, which gives fields of no width that
        // are skipped below. The first two entries must remain the element's own bounds until all
        // holes are in, so sorting has to wait.
        for (float edge : {hole.x, hole.x + hole.width})
            columns.push_back(std::clamp(edge, columns[0], columns[1]));
        for (float edge : {hole.y, hole.y + hole.height}) rows.push_back(std::clamp(edge, rows[0], rows[1]));
    }
    std::ranges::sort(columns);
    std::ranges::sort(rows);
    // One hole from 30 to 60 in an element from 0 to 100 gives the columns 0, 30, 60, 100. With
    // rows alike that makes nine fields, of which only the middle one stays open.
    for (size_t x = 0; x + 1 < columns.size(); x++) {
        for (size_t y = 0; y + 1 < rows.size(); y++) {
            Rect field{columns[x], rows[y], columns[x + 1] - columns[x], rows[y + 1] - rows[y]};
            Vector2 middle(field.x + field.width / 2, field.y + field.height / 2);
            bool isOpen = std::ranges::any_of(holes, [&](auto& hole) { return Holds(hole, middle); });
            if (!isOpen && field.width > 0 && field.height > 0) mesh.AddQuad(field, {}, GetColor());
        }
    }
    for (const Rect& hole : holes) {
        // The legs of each triangle point into the hole: at side (0, 0) the factor is 1, so a cut
        // of 40 gives (40, 40); at (1, 1) it is -1 and gives (-40, -40).
        for (Vector2 side : {Vector2(0, 0), Vector2(1, 0), Vector2(1, 1), Vector2(0, 1)})
            AddCorner(mesh, Vector2(hole.x, hole.y) + side * Vector2(hole.width, hole.height),
                      cut * (1.0f - 2.0f * side), GetColor());
    }
}

}  // namespace keepfront
