/*
 * Builds a zone's land from its plan, colors and look. MakeGround lets the terraces, the paved
 * road and the block below add their faces to one FlatFaces, and sews them only when all are in.
 * While sewing, OpenSky is asked for each vertex how much light the higher land round it leaves.
 */
#include "game/board/mesh/GroundMesh.h"

#include "engine/models/Palette.h"
#include "game/board/mesh/FlatFaces.h"
#include "game/board/mesh/Road.h"
#include "game/board/mesh/Terraces.h"

namespace keepfront {

Paint PaintOf(const Color& color, float glow) {
    auto byte = [](float value) {
        return static_cast<uint8_t>(std::lround(std::clamp(value, 0.0f, 1.0f) * 255));
    };
    // Glow is stored in steps of 1/32, so 1 becomes 32. Unlike the colors it isn't clamped, and
    // must stay from 0 to below 8 to fit the byte.
    return {byte(color.r), byte(color.g), byte(color.b), static_cast<uint8_t>(glow * 32)};
}

// A layer of the block that the land stands on. Its lower edge may be drawn in.
struct Stratum {
    float thick;
    // An index into the five `strata` colors, so 0 to 4.
    int paint;
    // How far the lower edge lies inside the zone's full half width.
    float drawn = 0;
};
using Strata = std::vector<Stratum>;

// Down into the fog, which hides the rest; a held block ends, torn.
static const Strata& StrataOf(GroundLook look) {
    static const Strata placed = {{0.16f, 0}, {0.05f, 1}, {0.34f, 2}, {0.06f, 3}, {1.5f, 4}};
    static const Strata held = {{0.16f, 0}, {0.05f, 1},       {0.34f, 2},        {0.06f, 3},
                                {0.1f, 4},  {0.1f, 4, 0.22f}, {0.42f, 2, 0.62f}, {0.35f, 4, 1.5f}};
    static const Strata unexplored = {{0.21f, 0}, {1.2f, 4}};
    return look == GroundLook::Held ? held : look == GroundLook::Placed ? placed : unexplored;
}

static void AddBlock(const GroundColors& colors, GroundLook look, FlatFaces& faces) {
    float top = GroundPlan::Surface(0), high = GroundPlan::Half;
    for (const Stratum& layer : StrataOf(look)) {
        float bottom = top - layer.thick, low = GroundPlan::Half - layer.drawn;
        for (int quarters = 0; quarters < 4; quarters++) {
            auto at = [&](float x, float z, float height) {
                Vector2 p = QuarterTurns{quarters}(Vector2(x, z));
                return Vector3(p.x, height, p.y);
            };
            // One sloping wall, turned to all four sides. Neither a top nor an underside is added.
            faces.Add(
                {at(low, low, bottom), at(-low, low, bottom), at(-high, high, top), at(high, high, top)},
                PaintOf(colors.strata[layer.paint]));
        }
        // The next layer starts at this one's lower edge, in height and in width, so no gap opens
        // between them.
        top = bottom, high = low;
    }
}

// How much of the sky a place sees, judged by how much higher land lies round it.
static float OpenSky(const GroundPlan& plan, const Vector3& place, const Vector3& normal) {
    constexpr float Reach = Terraces::Shade;
    if (place.y == GroundPlan::Surface(0) && normal.y > 0.9f) return 1;  // joints are dark enough
    float closed = 0;
    int x = static_cast<int>(std::lround(place.x)), z = static_cast<int>(std::lround(place.z));
    // The share of the stretch from `at` - Reach to `at` + Reach that lies on the tile. Right on a
    // tile's edge it is one half, and at a corner the two axes multiply to a quarter.
    auto overlap = [](float at, int tile) {
        float low = std::max(at - Reach, static_cast<float>(tile) - 0.5f);
        float high = std::min(at + Reach, static_cast<float>(tile) + 0.5f);
        return std::max(0.0f, high - low) / (2 * Reach);
    };
    for (int dz = -1; dz <= 1; dz++) {
        for (int dx = -1; dx <= 1; dx++) {
            float rise = GroundPlan::Surface(plan.At(x + dx, z + dz)) - place.y;
            // A rise of 0.25 counts in full, and from 0.375 on the weight stays at 1.5.
            if (rise > 0.01f)
                closed += overlap(place.x, x + dx) * overlap(place.z, z + dz) * std::min(rise * 4, 1.5f);
        }
    }
    // The higher up a cliff, the more sky.
    Vector2 out{normal.x, normal.z};
    if (glm::length(out) > 0.3f) {
        Vector2 front = Vector2(place.x, place.z) + 0.2f * glm::normalize(out);
        // Compares with the land 0.2 in front of the wall: each 0.12 above it halves the shade,
        // while a place at or below that land keeps all of it.
        closed *= std::exp2(std::min(0.0f, (GroundPlan::Surface(plan.At(front)) - place.y) / 0.12f));
    }
    return std::max(0.35f, 1 - closed);
}

MeshData MakeGround(const GroundPlan& plan, const GroundColors& colors, GroundLook look, uint32_t seed) {
    FlatFaces faces;
    bool plain = look == GroundLook::Unexplored || look == GroundLook::FromAfar;
    PlaceNoise noise{seed};
    GroundColors seen = colors;
    // PaveRoad is left out for this look, so the road shows only through the joint color, mixed
    // here with that of the road.
    if (look == GroundLook::FromAfar) seen.joint = Mix(colors.road, colors.joint, 0.25f);
    Terraces(plan, seen, plain, noise, faces).Build();
    if (!plain) PaveRoad(plan, colors, look == GroundLook::Held, noise, faces);
    AddBlock(colors, look, faces);
    return faces.Sew(
        [&](const Vector3& place, const Vector3& normal) { return OpenSky(plan, place, normal); });
}

}  // namespace keepfront
