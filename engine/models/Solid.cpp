/*
 * Builds flat-faced solids from a stack of rings. Loft turns each ring into a loop of indices,
 * with coinciding points merged, then joins neighboring loops by four-cornered faces and lids the
 * ends on request. Merged corners are dropped by AddFace, which lets a ring shrink to a tip.
 */
#include "engine/models/Solid.h"

namespace keepfront {

namespace {

class Points {
public:
    explicit Points(std::vector<Vector3>& all) : all(all) {}

    uint32_t Add(const Vector3& point) {
        constexpr float Same = 1e-5f;
        for (uint32_t i = 0; i < all.size(); i++) {
            Vector3 apart = all[i] - point;
            if (glm::dot(apart, apart) < Same * Same) return i;
        }
        all.push_back(point);
        return static_cast<uint32_t>(all.size() - 1);
    }

private:
    std::vector<Vector3>& all;
};

void AddFace(Solid& solid, std::vector<uint32_t> corners, size_t band, size_t side) {
    // At a tip p, the corners a, b, p, p become the triangle a, b, p. A lid on the tip keeps one
    // corner and is left out.
    corners.erase(std::unique(corners.begin(), corners.end()), corners.end());
    while (corners.size() > 1 && corners.front() == corners.back()) corners.pop_back();
    if (corners.size() < 3) return;
    solid.faces.push_back({std::move(corners), static_cast<uint32_t>(band), static_cast<uint32_t>(side)});
}

}  // namespace

Vector3 Solid::Normal(const Face& face) const {
    Vector3 sum{};
    const Vector3& first = points[face.corners[0]];
    for (size_t i = 1; i + 1 < face.corners.size(); i++) {
        // Larger triangles of the fan weigh more, so a sliver hardly turns the result. A face
        // without area gets Up.
        sum += glm::cross(points[face.corners[i + 1]] - first, points[face.corners[i]] - first);
    }
    float length = glm::length(sum);
    return length > 0 ? sum / length : Up;
}

Solid Loft(const std::vector<Ring>& rings, bool closeFirst, bool closeLast) {
    Solid solid;
    Points points(solid.points);
    std::vector<std::vector<uint32_t>> loops;
    for (const Ring& ring : rings) {
        auto& loop = loops.emplace_back();
        for (const Vector3& point : ring) loop.push_back(points.Add(point));
    }
    size_t sides = rings[0].size();
    for (size_t band = 0; band + 1 < loops.size(); band++) {
        const auto &low = loops[band], &high = loops[band + 1];
        for (size_t i = 0; i < sides; i++) {
            size_t next = (i + 1) % sides;
            AddFace(solid, {low[i], low[next], high[next], high[i]}, band, i);
        }
    }
    if (closeLast) AddFace(solid, loops.back(), loops.size() - 1, 0);
    // Reversed, so that this lid looks away from the stack.
    if (closeFirst) AddFace(solid, {loops[0].rbegin(), loops[0].rend()}, 0, 0);
    return solid;
}

}  // namespace keepfront
