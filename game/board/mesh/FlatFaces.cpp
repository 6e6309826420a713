/*
 * Gathers flat faces and sews them into one mesh. Add only stores corners; Sew needs all of them
 * at hand, because any face may touch the side of another. It sorts the corners by height, adds
 * the touching ones to each outline, and cuts the outline into a fan of triangles. Faces share no
 * vertices, so each keeps its own normal and paint.
 */
#include "game/board/mesh/FlatFaces.h"

#include <algorithm>

namespace keepfront {

constexpr float Touching = 1e-4f;

// Left-handed: what runs counter-clockwise on the screen has its normal toward the viewer.
static Vector3 AreaNormal(const Vector3& a, const Vector3& b, const Vector3& c) {
    // The length is twice the triangle's area. For a = (0, 0, 0), b = (1, 0, 0) and c = (0, 0, 1)
    // the result is (0, 1, 0), straight up.
    return glm::cross(c - a, b - a);
}

static Vector3 NormalOf(std::span<const Vector3> corners) {
    // Larger triangles weigh more in the sum, so slivers hardly tilt it. A face without any area
    // has no normal to give.
    Vector3 sum{};
    for (size_t i = 2; i < corners.size(); i++) sum += AreaNormal(corners[0], corners[i - 1], corners[i]);
    return glm::normalize(sum);
}

void FlatFaces::Add(std::span<const Vector3> corners, Paint paint) {
    // The start index is the size before the corners go in, so this must come first.
    faces.push_back({points.size(), corners.size(), paint});
    points.insert(points.end(), corners.begin(), corners.end());
}

static bool ByHeight(const Vector3& a, const Vector3& b) {
    // Height comes first so that all corners of one level lie together, and AddSide can find them
    // by binary search.
    return std::tie(a.y, a.x, a.z) < std::tie(b.y, b.x, b.z);
}

static std::vector<Vector3> SortedByHeight(std::vector<Vector3> points) {
    std::sort(points.begin(), points.end(), ByHeight);
    points.erase(std::unique(points.begin(), points.end()), points.end());
    return points;
}

// The side from a to b without b, with every corner that touches it.
static void AddSide(const Vector3& a, const Vector3& b, const std::vector<Vector3>& all,
                    std::vector<Vector3>& outline) {
    // The next side begins with b, so adding it here would double it.
    outline.push_back(a);
    float length = glm::distance(a, b);
    if (a.y != b.y || length < 0.2f) return;
    Vector3 way = (b - a) / length;
    size_t before = outline.size();
    // Bounds the search to one level and the side's stretch in x, while z stays free; the distance
    // to the line is checked for each point below.
    Vector3 first{std::min(a.x, b.x) - Touching, a.y, -1e9f}, last{std::max(a.x, b.x) + Touching, a.y, 1e9f};
    for (auto p = std::lower_bound(all.begin(), all.end(), first, ByHeight);
         p != all.end() && ByHeight(*p, last); ++p) {
        float along = glm::dot(*p - a, way);
        if (along < Touching || along > length - Touching) continue;
        if (std::abs((p->x - a.x) * way.z - (p->z - a.z) * way.x) < Touching) outline.push_back(*p);
    }
    // Taken only now, as adding points may have moved the vector's storage.
    auto inserted = outline.begin() + before;
    std::sort(inserted, outline.end(),
              [&](const Vector3& p, const Vector3& q) { return glm::dot(p - q, way) < 0; });
    auto same = [](const Vector3& p, const Vector3& q) { return glm::distance(p, q) < Touching; };
    outline.erase(std::unique(inserted, outline.end(), same), outline.end());
}

// From which corner the outline falls into triangles none of which is flat; its end when there is none.
static size_t FanStart(std::span<const Vector3> outline) {
    size_t n = outline.size();
    for (size_t start = 0; start < n; start++) {
        bool good = true;
        for (size_t i = 1; good && i + 1 < n; i++) {
            const Vector3 &b = outline[(start + i) % n], &c = outline[(start + i + 1) % n];
            // Twice the area divided by the base b to c is the height, so this asks that the start
            // lies farther than Touching from that line. In a, m, b, c with m on the side from a
            // to b, a fails through the flat a, m, b, but m works.
            good = glm::length(AreaNormal(outline[start], b, c)) > Touching * glm::distance(b, c);
        }
        if (good) return start;
    }
    return n;
}

static Vector3 Middle(std::span<const Vector3> outline) {
    Vector3 sum{};
    for (const Vector3& p : outline) sum += p;
    return sum / static_cast<float>(outline.size());
}

MeshData FlatFaces::Sew(const Open& open) const {
    MeshData mesh;
    std::vector<Vector3> all = SortedByHeight(points), outline;
    for (const Face& face : faces) {
        std::span corners(points.data() + face.first, face.count);
        Vector3 normal = NormalOf(corners);
        outline.clear();
        for (size_t i = 0; i < corners.size(); i++) {
            AddSide(corners[i], corners[(i + 1) % corners.size()], all, outline);
        }
        uint32_t first = static_cast<uint32_t>(mesh.vertices.size());
        uint32_t n = static_cast<uint32_t>(outline.size());
        uint32_t start = static_cast<uint32_t>(FanStart(outline));
        // The middle lands at index n, where `start` already points, while the loop below still
        // runs round the n outline points only.
        if (start == n) outline.push_back(Middle(outline));
        for (const Vector3& p : outline) {
            auto sky = static_cast<uint8_t>(std::lround(255 * std::clamp(open(p, normal), 0.0f, 1.0f)));
            mesh.vertices.push_back({.position = p, .normal = normal, .paint = face.paint, .open = sky});
        }
        for (uint32_t i = 0; i < n; i++) {
            uint32_t a = i, b = (i + 1) % n;
            // Edges at the start corner would give flat triangles. A square yields 2 triangles
            // from a corner, but 4 from its middle.
            if (a != start && b != start) {
                mesh.indices.insert(mesh.indices.end(), {first + start, first + a, first + b});
            }
        }
    }
    // Begins at a real corner, so that the origin isn't enclosed by accident.
    if (!all.empty()) mesh.bounds = {all.front(), {}};
    for (const Vector3& p : all) mesh.bounds.Enclose(p);
    return mesh;
}

}  // namespace keepfront
