/*
 * Turns a run of points, or one straight segment, into a textured band of triangles. Setters store
 * a value and mark the vertices dirty, and Fill later builds the mesh from what is stored. Both
 * Fill methods call Begin, read UV once and push corners in pairs, plus before minus, which
 * AddStrip joins by index. Those indices count from 0, so the mesh has to come in without
 * vertices.
 */
#include "dormant/lines/LineRenderers.h"

#include "dormant/lines/LineMath.h"

namespace keepfront {

COMPONENT(UILineRenderer)
COMPONENT(UIStraightLineRenderer)

static Vector2 Perp(const Vector2& v) { return {v.y, -v.x}; }

void SpriteLine::SetSprite(Sprite* value) {
    if (value == sprite) return;
    sprite = value;
    SetVerticesDirty();
}

void SpriteLine::SetWidth(float value) {
    if (std::exchange(width, value) != value) SetVerticesDirty();
}

// Places the wanted part inside the sprite's own rectangle: with all.x 0.5, all.width 0.25 and a
// part that reaches to 0.5, the right edge is 0.5 + 0.25 * 0.5 = 0.625.
Vector4 SpriteLine::UV() const {
    if (!sprite) return Vector4(0);
    Rect all = sprite->Picture();
    Vector4 part = hasCustomUV ? customUV : Vector4(0, 0, 1, 1);
    return Vector4(all.x, all.y, all.x, all.y) + Vector4(all.width, all.height, all.width, all.height) * part;
}

void SpriteLine::Begin(UiMesh& mesh) const {
    if (sprite && Picture::InkOf(*sprite) == UiInk::Texture) mesh.texture = sprite->texture;
}

void SpriteLine::AddPair(UiMesh& mesh, const Vector2& plus, const Vector2& minus, float u,
                         const Vector4& uv) const {
    UiInk ink = sprite ? Picture::InkOf(*sprite) : UiInk::Plain;
    for (bool isPlus : {true, false}) {
        UiVertex vertex{.position = isPlus ? plus : minus, .color = color, .ink = static_cast<float>(ink)};
        vertex.uv[0] = {u, isPlus ? uv.y : uv.w, 0, 0};
        mesh.vertices.push_back(vertex);
    }
}

// Expects the pair at first and the one after it: b and b + 2 are plus corners, b + 1 and b + 3
// minus corners. Both triangles wind the same way.
static void AddStrip(UiMesh& mesh, size_t first) {
    auto b = static_cast<uint16_t>(first);
    mesh.AddTriangle(b, b + 1, b + 3);
    mesh.AddTriangle(b + 3, b + 2, b);
}

// -- through many points ------------------------------------------------------------------

void UILineRenderer::SetPositions(std::vector<Vector2> value) {
    positions = std::move(value);
    SetVerticesDirty();
}

void UILineRenderer::SetLoop(bool value) {
    if (std::exchange(loop, value) != value) SetVerticesDirty();
}

// From (0,0) along (1,0) and from (3,5) along (0,1) the factor on d2 is 5 / -1 = -5, which gives
// (3,0). Parallel directions would divide by zero, so the caller has to rule them out.
Vector2 UILineRenderer::Intersection(const Vector2& p1, const Vector2& d1, const Vector2& p2,
                                     const Vector2& d2) {
    return p2 + d2 * (Cross(d1, p2 - p1) / Cross(d2, d1));
}

void UILineRenderer::Fill(UiMesh& mesh) const {
    size_t count = positions.size();
    if (count < 2) return;
    Begin(mesh);
    Vector4 uv = UV();
    auto u = [&](size_t k) {
        return glm::mix(uv.x, uv.z, static_cast<float>(k) / static_cast<float>(count - 1));
    };
    auto way = [&](size_t i) { return Direction(positions[i + 1] - positions[i]); };
    for (size_t i = 0; i + 1 < count; i++) {
        const Vector2 &from = positions[i], &to = positions[i + 1];
        Vector2 direction = way(i), across = Perp(direction) * (width / 2), plus = to + across,
                minus = to - across;
        if (i == 0) AddPair(mesh, from + across, from - across, u(0), uv);
        constexpr float Parallel = 1e-4f;
        // Moves the corners to where the edges of both segments meet: with width 2 and points
        // (0,0), (10,0), (10,10) they become (11,-1) and (9,1). The last point and segments that
        // are nearly parallel or have no length keep the square end.
        if (i + 2 < count && std::abs(Cross(direction, way(i + 1))) >= Parallel) {
            Vector2 next = way(i + 1), nextAcross = Perp(next) * (width / 2);
            plus = Intersection(from + across, direction, to + nextAcross, next);
            minus = Intersection(from - across, direction, to - nextAcross, next);
        }
        AddPair(mesh, plus, minus, u(i + 1), uv);
        AddStrip(mesh, 2 * i);
    }
    if (!loop) return;
    auto end = static_cast<uint16_t>(mesh.vertices.size());
    mesh.AddTriangle(end - 2, end - 1, 1);
    mesh.AddTriangle(1, 0, end - 2);
}

// -- one straight line ------------------------------------------------------------------------

void UIStraightLineRenderer::SetPoint(Vector2& point, const Vector2& value) {
    // Measured against the stored point, so many tiny moves still add up until one counts.
    if (glm::distance(point, value) < Nothing) return;
    point = value;
    SetVerticesDirty();
}

void UIStraightLineRenderer::Fill(UiMesh& mesh) const {
    Vector2 direction = Direction(end - start), across = Perp(direction) * (width / 2);
    if (direction == Vector2(0)) return;
    Begin(mesh);
    Vector4 uv = UV();
    auto pair = [&](const Vector2& at, float u) { AddPair(mesh, at + across, at - across, u, uv); };
    auto cap = [&](const Vector2& at, const CapData& data, float u) {
        float before = data.type == CapType::Centered ? 0.5f : data.type == CapType::Outer ? 1 : 0;
        // A Centered cap of length 10 covers 5 on each side of its point.
        Vector2 from = at - direction * (data.length * before);
        pair(from, u);
        pair(from + direction * data.length, u + (uv.z - uv.x) * data.uvLength);
    };
    hasStartCap ? cap(start, startCapData, uv.x) : pair(start, uv.x);
    // The end cap takes the last uvLength of the range, so the middle strip stretches just what
    // the caps leave.
    hasEndCap ? cap(end, endCapData, uv.z - (uv.z - uv.x) * endCapData.uvLength) : pair(end, uv.z);
    for (size_t b = 0; b + 2 < mesh.vertices.size(); b += 2) AddStrip(mesh, b);
}

}  // namespace keepfront
