#include "engine/models/Shapes.h"

#include <cmath>
#include <map>

namespace keepfront {

namespace {

constexpr float FullTurn = 2 * Pi;

size_t Count(const RecipeEntry& entry, std::string_view key, int fallback, int least) {
    return static_cast<size_t>(
        std::clamp(RoundToInt(entry.Number(key, static_cast<float>(fallback))), least, 64));
}

// What stands is open below, for nobody sees it from there; what is thin at its top has no lid.
Solid Standing(const RecipeEntry& entry, const std::vector<Ring>& rings) {
    return Loft(rings, entry.Flag("closed"), !entry.Flag("hollow"));
}

// A polygon of radius 1 that turns a flat side to the east.
std::vector<Vector2> Outline(const RecipeEntry& entry) {
    std::vector<Vector2> outline;
    if (entry.Has("outline")) {
        for (const auto& row : entry.Rows("outline", 2)) outline.emplace_back(row[0], row[1]);
    } else {
        size_t sides = Count(entry, "sides", 8, 3);
        for (size_t i = 0; i < sides; i++) {
            float turn = FullTurn * (static_cast<float>(i) + 0.5f) / static_cast<float>(sides);
            outline.emplace_back(std::cos(turn), std::sin(turn));
        }
    }
    return outline;
}

// Rows of [radius, height] from the bottom up, or of [half width, half depth, height, forward].
// "long" draws the two halves apart, for what stands on two tiles.
std::vector<Ring> Turned(const RecipeEntry& entry, const std::vector<std::vector<float>>& rows) {
    std::vector<Vector2> outline = Outline(entry);
    float apart = entry.Number("long") / 2;
    std::vector<Ring> rings;
    for (const auto& row : rows) {
        bool oval = row.size() > 3;
        Ring& ring = rings.emplace_back();
        for (Vector2 at : outline) {
            float x = at.x * row[0] + (at.x > 0 ? apart : -apart);
            ring.emplace_back(x, oval ? row[2] : row[1],
                              at.y * (oval ? row[1] : row[0]) + (oval ? row[3] : 0));
        }
    }
    return rings;
}

Solid Lathe(const RecipeEntry& entry) {
    auto rows = entry.Rows("lathe", 2);
    if (rows.size() < 2) return {};
    return Standing(entry, Turned(entry, rows));
}

std::vector<Ring> Drum(const RecipeEntry& entry, std::string_view key) {
    auto size = entry.List(key, 2);
    return Turned(entry, {{size[0], 0}, {entry.Number("top", size[0]), size[1]}});
}

Solid Prism(const RecipeEntry& entry) { return Standing(entry, Drum(entry, "prism")); }

// A drum that lies along z.
Solid Tube(const RecipeEntry& entry) {
    std::vector<Ring> rings = Drum(entry, "tube");
    for (Ring& ring : rings) {
        for (Vector3& point : ring) point = {point.x, -point.z, point.y};
    }
    return Standing(entry, rings);
}

// Its top may taper and shift, each in x and z.
Solid Box(const RecipeEntry& entry) {
    auto size = entry.List("box", 3);
    auto taper = entry.Has("taper") ? entry.List("taper", 2) : std::vector<float>{1, 1};
    auto shift = entry.List("shift", 2);
    Ring low, high;
    for (Vector2 corner : {Vector2{-1, -1}, {1, -1}, {1, 1}, {-1, 1}}) {
        float x = corner.x * size[0] / 2, z = corner.y * size[2] / 2;
        low.emplace_back(x, 0, z);
        high.emplace_back(x * taper[0] + shift[0], size[1], z * taper[1] + shift[1]);
    }
    return Standing(entry, {low, high});
}

// An outline's points, counter-clockwise whichever way they are written.
std::vector<std::vector<float>> Flat(const RecipeEntry& entry, std::string_view key) {
    auto rows = entry.Rows(key, 2);
    float area = 0;
    for (size_t i = 0; i < rows.size(); i++) {
        const auto &a = rows[i], &b = rows[(i + 1) % rows.size()];
        area += a[0] * b[1] - b[0] * a[1];
    }
    if (area < 0) std::reverse(rows.begin(), rows.end());
    return rows;
}

// An outline of [forward, up], pushed out to both sides.
Solid Extrude(const RecipeEntry& entry) {
    auto rows = Flat(entry, "extrude");
    if (rows.size() < 3) return {};
    float half = entry.Number("wide") / 2;
    std::vector<Ring> rings(2);
    for (const auto& row : rows) {
        rings[0].emplace_back(-half, row[1], row[0]);
        rings[1].emplace_back(half, row[1], row[0]);
    }
    return Loft(rings, true, true);
}

// An outline of [x, up], pushed out forward and back.
Solid Plate(const RecipeEntry& entry) {
    auto rows = Flat(entry, "plate");
    if (rows.size() < 3) return {};
    float half = entry.Number("deep") / 2;
    std::vector<Ring> rings(2);
    for (const auto& row : rows) {
        rings[0].emplace_back(row[0], row[1], half);
        rings[1].emplace_back(row[0], row[1], -half);
    }
    return Loft(rings, true, true);
}

Solid Ball(const RecipeEntry& entry) {
    size_t rings = Count(entry, "rings", 5, 2);
    float radius = entry.Number("ball"), height = radius * entry.Number("squash", 1);
    std::vector<std::vector<float>> rows;
    for (size_t i = 0; i <= rings; i++) {
        float turn = Pi * static_cast<float>(i) / static_cast<float>(rings);
        bool pole = i == 0 || i == rings;
        rows.push_back({pole ? 0 : radius * std::sin(turn), -height * std::cos(turn)});
    }
    return Loft(Turned(entry, rows), false, false);
}

// An upright ring of [inner, outer] radius, open at its top: from `gap` degrees left of it round to the
// right.
Solid Arc(const RecipeEntry& entry) {
    auto radius = entry.List("arc", 2);
    size_t plates = Count(entry, "plates", 12, 2);
    float half = entry.Number("deep") / 2, gap = entry.Number("gap") * DegreesToRadians;
    std::vector<Ring> rings;
    for (size_t i = 0; i <= plates; i++) {
        float turn = Pi / 2 + gap + (FullTurn - 2 * gap) * static_cast<float>(i) / static_cast<float>(plates);
        Vector3 out{std::cos(turn), std::sin(turn), 0};
        Vector3 deep{0, 0, half};
        rings.push_back(
            {out * radius[0] - deep, out * radius[1] - deep, out * radius[1] + deep, out * radius[0] + deep});
    }
    return Loft(rings, true, true);
}

// A bent stick through several points; `thick` is its radius at the first and at the last.
Solid Rod(const RecipeEntry& entry) {
    auto rows = entry.Rows("rod", 3);
    if (rows.size() < 2) return {};
    auto thick = entry.List("thick", 2);
    size_t sides = Count(entry, "sides", 4, 3);
    std::vector<Vector3> path;
    for (const auto& row : rows) path.emplace_back(row[0], row[1], row[2]);
    Vector3 across{};
    std::vector<Ring> rings;
    for (size_t i = 0; i < path.size(); i++) {
        Vector3 along = glm::normalize(path[std::min(i + 1, path.size() - 1)] - path[i > 0 ? i - 1 : 0]);
        if (i == 0) across = std::abs(along.x) < 0.9f ? Right : Up;
        across = glm::normalize(across - along * glm::dot(across, along));
        Vector3 other = glm::cross(across, along);
        float radius =
            glm::mix(thick[0], thick[1], static_cast<float>(i) / static_cast<float>(path.size() - 1));
        Ring& ring = rings.emplace_back();
        for (size_t k = 0; k < sides; k++) {
            float turn = FullTurn * (static_cast<float>(k) + 0.5f) / static_cast<float>(sides);
            ring.push_back(path[i] + (across * std::cos(turn) + other * std::sin(turn)) * radius);
        }
    }
    return Standing(entry, rings);
}

// The swarm's one shape: a low back of [width, height, length] that points forward.
Solid Drop(const RecipeEntry& entry) {
    auto size = entry.List("drop", 3);
    size_t sides = Count(entry, "sides", 7, 3);
    float nose = entry.Number("nose", 0.5f);
    constexpr Vector2 Profile[] = {{1, 0}, {0.9f, 0.45f}, {0.58f, 0.85f}, {0.12f, 1}};
    std::vector<Ring> rings;
    for (Vector2 row : Profile) {
        Ring& ring = rings.emplace_back();
        for (size_t i = 0; i < sides; i++) {
            float turn = Pi / 2 + FullTurn * static_cast<float>(i) / static_cast<float>(sides);
            float back = 0.12f * static_cast<float>(rings.size() - 1);
            float forward = std::sin(turn) * (1 + nose * std::max(0.0f, std::sin(turn))) - back;
            ring.emplace_back(std::cos(turn) * size[0] / 2 * row.x, size[1] * row.y,
                              forward * size[2] / 2 * row.x);
        }
    }
    return Standing(entry, rings);
}

// A giant's shell on edge, of the given radius, coiled toward the east; its mouth opens forward at the
// bottom. Its bands take the first two colors, every third the second one, and the mouth the third.
Solid Coil(const RecipeEntry& entry) {
    float radius = entry.Number("coil"), turns = entry.Number("turns", 2);
    constexpr float Grow = 2.6f, Wide = 0.52f, Spire = 0.6f;  // for each turn; against the radius
    size_t sides = Count(entry, "sides", 8, 3);
    size_t steps = static_cast<size_t>(std::clamp(turns, 0.5f, 4.0f) * 12);
    std::vector<Ring> rings;
    for (size_t i = 0; i <= steps; i++) {
        float before =
            turns * (static_cast<float>(i) / static_cast<float>(steps) - 1);  // in turns, to the mouth
        float turn = FullTurn * (before + 0.75f), outer = radius * std::pow(Grow, before);
        float middle = outer * (1 + 1 / Grow) / 2;
        float thick = outer * (1 - 1 / Grow) / 2 * (i % 3 == 0 ? 1.08f : 1);
        Ring& ring = rings.emplace_back();
        for (size_t k = 0; k < sides; k++) {
            float round = -FullTurn * (static_cast<float>(k) + 0.5f) / static_cast<float>(sides);
            float reach = middle + std::cos(round) * thick;
            ring.emplace_back(std::sin(round) * outer * Wide + Spire * (radius - outer),
                              std::sin(turn) * reach, std::cos(turn) * reach);
        }
    }
    Solid solid = Loft(rings, false, true);
    for (Face& face : solid.faces) face.band = face.band % 3 == 2 ? 1 : 0;
    if (!solid.faces.empty()) solid.faces.back().band = 2;
    return solid;
}

// One flat polygon, counter-clockwise as seen by whoever is to see it; "both" for a sheet with two sides.
Solid Sheet(const RecipeEntry& entry) {
    Solid solid;
    Face front;
    for (const auto& row : entry.Rows("face", 3)) {
        front.corners.push_back(static_cast<uint32_t>(solid.points.size()));
        solid.points.emplace_back(row[0], row[1], row[2]);
    }
    if (front.corners.size() < 3) return {};
    solid.faces.push_back(front);
    if (entry.Flag("both")) {
        Face back = front;
        std::reverse(back.corners.begin(), back.corners.end());
        solid.faces.push_back(back);
    }
    return solid;
}

// Any rings of points, one above the other.
Solid Hull(const RecipeEntry& entry) {
    std::vector<Ring> rings;
    auto list = entry.json.Find("hull");
    for (size_t i = 0; i < list->Elements(); i++) {
        JsonReader points = (*list)[i];
        Ring& ring = rings.emplace_back();
        for (const auto& row : entry.Rows(points, 3)) ring.emplace_back(row[0], row[1], row[2]);
        if (ring.size() < 3 || ring.size() != rings[0].size()) {
            points.Mistake("every ring needs the same number of points, three or more");
            return {};
        }
    }
    if (rings.size() < 2) return {};
    return Standing(entry, rings);
}

}  // namespace

Shape FindShape(std::string_view name) {
    static const std::map<std::string_view, Shape> shapes = {
        {"box", Box},   {"prism", Prism},     {"tube", Tube},   {"lathe", Lathe}, {"ball", Ball},
        {"arc", Arc},   {"extrude", Extrude}, {"plate", Plate}, {"rod", Rod},     {"drop", Drop},
        {"coil", Coil}, {"face", Sheet},      {"hull", Hull},
    };
    auto found = shapes.find(name);
    return found == shapes.end() ? nullptr : found->second;
}

}  // namespace keepfront
