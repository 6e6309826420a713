/*
 * Draws a line through positions as one band with sharp joints, or as a separate quad for each
 * segment. Fill takes distances and joint vectors from the measuring methods, AddPair pushes the
 * two corners at a point, and AddLineStrip joins two pairs by index, counted from a mesh that
 * comes in without vertices. The cut-out is set on a copy of the material that this line owns, so
 * other lines keep theirs.
 */
#include "dormant/lines/UILine.h"

#include "dormant/lines/LineMath.h"

namespace keepfront {

COMPONENT(UILine)

void UILine::OnWake() {
    if (uiLineMaterial) MakeMaterial();
}

void UILine::MakeMaterial() {
    ownMaterial = uiLineMaterial->Copy();
    SetMaterial(ownMaterial.get());
}

void UILine::SetTexture(Texture* value) {
    if (value == texture) return;
    texture = value;
    SetVerticesDirty();
}

void UILine::SetFill(float value) {
    // Makes the copy late if uiLineMaterial was given after waking. With no material at all the
    // value is just stored.
    if (!ownMaterial && uiLineMaterial) MakeMaterial();
    if (ownMaterial) ownMaterial->SetFloat("_CutOut", value);
    fill = value;
}

// -- measures ---------------------------------------------------------------------------

std::vector<float> UILine::GetNormalizedDistance(const std::vector<Vector2>& points) {
    // Points (0,0), (3,0), (3,1) give 0, 0.75, 1. The last entry is set to 1 outright, even when
    // the points all coincide, and fewer than two points give 0 and 1.
    std::vector<float> distances{0};
    for (size_t k = 1; k < points.size(); k++)
        distances.push_back(distances.back() + glm::distance(points[k], points[k - 1]));
    float length = distances.back();
    for (float& distance : distances) distance = length > 0 ? distance / length : 0;
    if (points.size() < 2) distances.push_back(1);
    distances.back() = 1;
    return distances;
}

std::vector<float> UILine::GetSegmentDistance(const std::vector<Vector2>& points) const {
    // A segment of 160 with a texture 64 wide gives 2.5 repeats. The lower limit of 1 keeps the
    // division from zero.
    float pixels = static_cast<float>(texture ? std::max(texture->width, 1) : 1);
    std::vector<float> distances{0};
    for (size_t k = 1; k < points.size(); k++)
        distances.push_back(glm::distance(points[k], points[k - 1]) / pixels);
    return distances;
}

std::vector<Vector2> UILine::GetInflationVectors(const std::vector<Vector2>& points) {
    size_t count = points.size();
    if (count < 2) return std::vector<Vector2>(count, Vector2(0));
    std::vector<Vector2> vectors{PerpCCW(Direction(points[1] - points[0]))};
    for (size_t k = 1; k + 1 < count; k++) {
        Vector2 a = Direction(points[k] - points[k - 1]), b = Direction(points[k] - points[k + 1]);
        // b points backwards, so a - b adds both directions of travel. At the middle of (0,0),
        // (1,0), (1,1) between is about (-0.71, 0.71) and reach 0.71, which gives (-1,1): the
        // longer vector keeps the band equally wide through the bend.
        Vector2 between = Direction(PerpCCW(a - b));
        float reach = Cross(a, between);
        // A line that turns back on itself, or stands still, has no joint to sharpen.
        vectors.push_back(std::abs(reach) > Nothing ? between / reach : PerpCCW(a == Vector2(0) ? -b : a));
    }
    vectors.push_back(PerpCCW(Direction(points[count - 1] - points[count - 2])));
    return vectors;
}

float UILine::GetNormalizedDistanceAtPoint(int index) const {
    // Comes first because it keeps the index below inside the list.
    if (index > static_cast<int>(positions.size()) - 1) return 1;
    return index <= 0 ? 0 : GetNormalizedDistance(positions)[index];
}

// -- the mesh ------------------------------------------------------------------------------

void UILine::AddPair(UiMesh& mesh, const Vector2& at, const Vector2& across, const Color& ink,
                     const Vector4& uv) const {
    for (float side : {1.0f, -1.0f}) {
        UiVertex vertex{.position = at + across * side, .color = ink, .ink = static_cast<float>(UiInk::Line)};
        vertex.uv[0] = uv;
        if (side < 0) vertex.uv[0].y = 1;
        mesh.vertices.push_back(vertex);
    }
}

static void AddLineStrip(UiMesh& mesh, size_t first) {
    auto b = static_cast<uint16_t>(first);
    mesh.AddTriangle(b, b + 2, b + 1);
    mesh.AddTriangle(b + 1, b + 2, b + 3);
}

void UILine::Fill(UiMesh& mesh) const {
    size_t count = positions.size();
    if (count < 2) return;
    mesh.texture = texture;
    std::vector<float> along = GetNormalizedDistance(positions);
    auto ink = [&](size_t k) {
        Color there = gradient.At(along[k]);
        return Color{color.r * there.r, color.g * there.g, color.b * there.b, color.a * there.a};
    };
    if (lineType == LineType::Continuous) {
        std::vector<Vector2> inflations = GetInflationVectors(positions);
        for (size_t k = 0; k < count; k++) {
            AddPair(mesh, positions[k], inflations[k] * (width / 2), ink(k),
                    {along[k] * textureWidth + textureOffset, 0, along[k], 0});
            // The minus corner was pushed last. z and w thus run from 0 to 1 along and across the
            // whole line, untouched by textureWidth and textureOffset.
            mesh.vertices.back().uv[0].w = 1;
            if (k > 0) AddLineStrip(mesh, 2 * k - 2);
        }
        return;
    }
    std::vector<float> lengths = GetSegmentDistance(positions);
    // Neighbouring segments share no vertices, hence four for each, so the texture can begin anew
    // at every point.
    for (size_t k = 0; k + 1 < count; k++) {
        Vector2 across = PerpCCW(Direction(positions[k + 1] - positions[k])) * (width / 2);
        AddPair(mesh, positions[k], across, ink(k), {textureOffset, 0, 0, 0});
        AddPair(mesh, positions[k + 1], across, ink(k + 1), {lengths[k + 1] + textureOffset, 0, 0, 0});
        AddLineStrip(mesh, 4 * k);
    }
}

}  // namespace keepfront
