/*
 * Draws a flat shape as a picture of distances to its edges. The ways become edges with colour
 * channels dealt out so that neighbours at a corner differ; each edge is measured against the
 * pixels near it, and a pixel keeps the best offer per channel and over all. Where no edge came
 * near, crossings along the row tell inside from outside. Signs rest on ways that run with the
 * shape on their left, so the turning methods belong before the constructor.
 */
#include "engine/text/DistanceField.h"

namespace keepfront {

static float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

// More than 0 for a way that runs counterclockwise, with y upward. The square (0,0), (2,0), (2,2),
// (0,2) gives (0 + 4 + 4 + 0) / 2 = 4.
static float AreaOf(const std::vector<Vector2>& way) {
    float area = 0;
    for (size_t i = 0; i < way.size(); i++) area += Cross(way[i], way[(i + 1) % way.size()]);
    return area / 2;
}

static bool IsInside(Vector2 p, const std::vector<Vector2>& way) {
    bool inside = false;
    for (size_t i = 0; i < way.size(); i++) {
        Vector2 a = way[i], b = way[(i + 1) % way.size()];
        if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + (p.y - a.y) / (b.y - a.y) * (b.x - a.x))
            inside = !inside;
    }
    return inside;
}

// Tests the first point only, which is enough while ways don't cross. The way leaves itself out by
// its address, so it must be an element of shape.ways, not a copy.
static ptrdiff_t WaysAround(const FlatShape& shape, const std::vector<Vector2>& way) {
    return std::ranges::count_if(
        shape.ways, [&](const auto& other) { return &other != &way && IsInside(way.front(), other); });
}

void FlatShape::TurnByNesting() {
    std::vector<bool> turns;
    // Even numbers around mean an outer edge, whose area must be above 0; odd ones mean a hole.
    // All is decided before the first reversal, which changes the point that WaysAround tests.
    for (const auto& way : ways) turns.push_back((AreaOf(way) > 0) == (WaysAround(*this, way) % 2 == 1));
    for (size_t i = 0; i < ways.size(); i++) {
        if (turns[i]) std::ranges::reverse(ways[i]);
    }
}

void FlatShape::TurnOutermost() {
    for (auto& way : ways) {
        if (AreaOf(way) < 0 && WaysAround(*this, way) == 0) std::ranges::reverse(way);
    }
}

// -- edges and who knows them ----------------------------------------------------------

struct Edge {
    Vector2 from, to;
    uint8_t channels;  // one bit each
};

static bool IsCorner(Vector2 before, Vector2 after) {
    // In radians, about 20 degrees. The pieces that Font.cpp makes of curves must turn less than
    // this.
    constexpr float Bend = 0.35f;  // curves are made of pieces that turn less
    float turn = std::atan2(Cross(before, after), glm::dot(before, after));
    return std::abs(turn) > Bend;
}

// Two edges that meet in a corner share one channel only.
static void AddEdges(std::vector<Vector2> way, std::vector<Edge>& edges) {
    // Doubled points would make edges of no length, and Measure divides by the length.
    way.erase(std::unique(way.begin(), way.end()), way.end());
    if (way.size() > 1 && way.front() == way.back()) way.pop_back();
    size_t count = way.size();
    if (count < 3) return;
    std::vector<size_t> corners;
    for (size_t i = 0; i < count; i++) {
        if (IsCorner(way[i] - way[(i + count - 1) % count], way[(i + 1) % count] - way[i]))
            corners.push_back(i);
    }
    constexpr uint8_t Pairs[] = {0b011, 0b101, 0b110};
    // Begins at a corner, so that no run of edges between two corners is split by the start of the
    // list.
    size_t first = corners.empty() ? 0 : corners.front(), run = 0;
    for (size_t i = 0; i < count; i++) {
        size_t at = (first + i) % count;
        if (i > 0 && std::ranges::binary_search(corners, at)) run++;
        uint8_t channels = 0b111;
        if (corners.size() == 1) {
            // A drop: its one corner is the end of the same way.
            size_t third = i * 3 / count;
            channels = third == 0 ? Pairs[0] : third == 1 ? 0b111 : Pairs[1];
        } else if (!corners.empty()) {
            // The last run meets the first again. With four corners, run 3 would get 011 like run
            // 0; it gets 101 instead, which shares one channel with 011 and one with the 110 of
            // run 2.
            bool closes = run + 1 == corners.size() && run % 3 == 0;
            channels = Pairs[closes ? 1 : run % 3];
        }
        edges.push_back({way[at], way[(at + 1) % count], channels});
    }
}

// -- distances --------------------------------------------------------------------------

struct Nearest {
    float distance = 1e9f,
          slant = 1;  // of two edges that end in one place, the one that faces the pixel counts
    float value = 0;  // inside is more than 0
};

static void Offer(Nearest& best, const Nearest& other) {
    constexpr float Same = 1e-4f;
    if (other.distance < best.distance - Same ||
        (other.distance < best.distance + Same && other.slant < best.slant))
        best = other;
}

struct Pixel {
    Nearest channel[3], any;
};

static void Measure(const Edge& edge, Vector2 p, Pixel& pixel) {
    // `part` is 0 to 1 between the ends, `across` the signed distance from the endless line, above
    // 0 on the left. For the edge (0,0) to (10,0) and p = (13,4), part is 1.3, across 4, distance
    // 5 and slant 30 / 50 = 0.6. The channels store 4 as their value, `any` stores 5.
    Vector2 along = edge.to - edge.from, off = p - edge.from;
    float length = glm::length(along), part = glm::dot(off, along) / (length * length);
    float across = Cross(along, off) / length;
    Nearest found{std::abs(across), 0, across};
    if (part < 0 || part > 1) {
        Vector2 toEnd = part < 0 ? off : p - edge.to;
        found.distance = glm::length(toEnd);
        found.slant = found.distance > 0 ? std::abs(glm::dot(toEnd, along)) / (found.distance * length) : 0;
    }
    // A channel sees its edge go on beyond the end.
    for (int i = 0; i < 3; i++) {
        if (edge.channels >> i & 1) Offer(pixel.channel[i], found);
    }
    found.value = across < 0 ? -found.distance : found.distance;
    Offer(pixel.any, found);
}

// Where no edge is near, only inside and outside count.
static void FillRow(const std::vector<Edge>& edges, float y, std::vector<bool>& inside) {
    std::vector<std::pair<float, int>> crossings;
    for (const Edge& edge : edges) {
        // A point exactly at y counts for one side only, so a way is not crossed twice there.
        // Level edges drop out before the division below.
        if ((edge.from.y > y) == (edge.to.y > y)) continue;
        float x = edge.from.x + (y - edge.from.y) / (edge.to.y - edge.from.y) * (edge.to.x - edge.from.x);
        crossings.emplace_back(x, edge.to.y > edge.from.y ? 1 : -1);
    }
    std::ranges::sort(crossings);
    size_t next = 0;
    int turns = 0;
    for (size_t x = 0; x < inside.size(); x++) {
        for (; next < crossings.size() && crossings[next].first < static_cast<float>(x) + 0.5f; next++)
            turns += crossings[next].second;
        inside[x] = turns != 0;
    }
}

DistanceField::DistanceField(const FlatShape& shape, int width, int height)
    : width(width), height(height), pixels(size_t(width) * height * 4) {
    std::vector<Edge> edges;
    for (const auto& way : shape.ways) AddEdges(way, edges);
    std::vector<Pixel> all(size_t(width) * height);
    for (const Edge& edge : edges) {
        glm::ivec2 low = glm::max(glm::ivec2(glm::floor(glm::min(edge.from, edge.to) - Reach - 1.0f)), 0);
        glm::ivec2 high = glm::min(glm::ivec2(glm::ceil(glm::max(edge.from, edge.to) + Reach + 1.0f)),
                                   glm::ivec2(width, height));
        for (int y = low.y; y < high.y; y++) {
            for (int x = low.x; x < high.x; x++)
                Measure(edge, Vector2(x, y) + 0.5f, all[size_t(y) * width + x]);
        }
    }
    std::vector<bool> inside(width);
    for (int y = 0; y < height; y++) {
        FillRow(edges, static_cast<float>(y) + 0.5f, inside);
        for (int x = 0; x < width; x++) {
            const Pixel& pixel = all[size_t(y) * width + x];
            // Rows were measured upward but are stored from the top: with a height of 10, row 0
            // lands in row 9.
            uint8_t* to = &pixels[(size_t(height - 1 - y) * width + x) * 4];
            auto byte = [&](const Nearest& one) {
                // An edge from farther away tells nothing: a nearer one may not have been asked.
                float value = one.distance < Reach + 1 ? one.value / Reach : inside[x] ? 1.0f : -1.0f;
                // Two pixels inside give 2 / 4 = 0.5, then 0.75 and the byte 191; the edge itself
                // gives 128.
                return static_cast<uint8_t>(std::clamp(value * 0.5f + 0.5f, 0.0f, 1.0f) * 255 + 0.5f);
            };
            for (int i = 0; i < 3; i++) to[i] = byte(pixel.channel[i]);
            to[3] = byte(pixel.any);
        }
    }
}

}  // namespace keepfront
