/*
 * Builds a zone's raised ground as faces, slab by slab from level 0 to 4. The cliff and cut-side
 * code is written for the side toward +z alone; Build runs it under four quarter turns, and
 * HeightAt and Place apply the current turn to what is read and what is written. The members turns
 * and level are therefore hidden inputs to nearly every helper and must be set before one is
 * called. Tops then closes the slab with flat faces that have to end exactly where the walls'
 * bevels end, and Patches comes last, independent of both members.
 */
#include "game/board/mesh/Terraces.h"

#include "engine/models/Palette.h"

#include <cmath>

namespace keepfront {

// The bevel takes this much from the height and the same from the width, so it slopes at 45
// degrees.
constexpr float Rim = 0.035f;
constexpr float Round = 0.3f;
constexpr float Flare = 0.03f;
constexpr float TileTint = 0.014f;  // in lightness: enough to count tiles, too little to see
// How far each slab starts inside its tiles' edge: the lowest reaches over the road, the highest draws back,
// so that a high cliff shows every step.
constexpr std::array<float, 5> Insets = {0, -0.08f, -0.03f, 0.02f, 0.07f};

void Terraces::Build() {
    for (level = 0; level <= 4; level++) {
        for (int quarters = 0; quarters < 4 && level > 0; quarters++) {
            turns = {quarters};
            Cliffs();
            CutSide();
        }
        Tops();
    }
    if (!plain) Patches();
}

// Takes a tile in the turned frame and looks it up in the plan's own frame. Has goes through here,
// so its answer changes with turns as well.
int Terraces::HeightAt(int x, int z) const {
    glm::ivec2 tile = turns(glm::ivec2(x, z));
    return plan.At(tile.x, tile.y);
}

Vector3 Terraces::Place(Vector2 place, float height) const {
    Vector2 turned = turns(place);
    return {turned.x, height, turned.y};
}

// All stretches of this slab that look toward +z.
void Terraces::Cliffs() {
    for (int z = -2; z <= 2; z++) {
        auto free = [&](int x) { return Has(x, z) && !Has(x, z + 1); };
        for (int first = -2, last; first <= 2; first = last + 1) {
            // Set before the skip below, because the loop goes on from last + 1.
            last = first;
            if (!free(first)) continue;
            while (last < 2 && free(last + 1)) last++;
            Cliff(first, last, z);
        }
    }
}

// A straight stretch and the round corner at its end.
void Terraces::Cliff(int first, int last, int z) {
    float inset = Insets[level];
    // A stretch ends either where the slab stops or where it turns toward +z; in the second case
    // the next tile belongs to the slab but is not free.
    bool inward = Has(last + 1, z);  // the slab goes on round an inner corner
    Vector2 left = Vector2(first, z) + Vector2(-0.5f, 0.5f - inset);
    Vector2 right = Vector2(last, z) + Vector2(0.5f, 0.5f - inset);
    // The left end only makes room for a corner; the arc itself is built by the stretch that ends
    // there under another turn. At the zone's edge there is no corner, so the wall runs right up
    // to it.
    if (first > -2) left.x += Has(first - 1, z) ? Round - inset : Round + inset;
    if (last < 2) right.x -= inward ? Round - inset : Round + inset;
    std::vector<Station> outline = {{left, {0, 1}}, {right, {0, 1}}};
    for (int step = 1; step <= arcSteps && last < 2; step++) {
        // The arc starts at right, where the way out is (0, 1). With level 1 and an outer corner
        // after tile 0, right.x is 0.5 - (0.3 - 0.08) = 0.28 and the arc ends at 0.58, which is
        // 0.08 beyond the tile.
        Vector2 out = OutOfCorner(step);
        if (inward) out.x = -out.x;
        outline.push_back({right + (inward ? -Round : Round) * (out - Vector2(0, 1)), out});
    }
    for (size_t i = 1; i < outline.size(); i++) Wall(outline[i - 1], outline[i]);
    if (last < 2 && inward) FillInnerCorner(outline);
}

// The ways out of a round corner, from +z to +x.
Vector2 Terraces::OutOfCorner(int step) const {
    float angle = Pi / 2 * static_cast<float>(step) / static_cast<float>(arcSteps);
    return {std::sin(angle), std::cos(angle)};
}

void Terraces::Wall(const Station& a, const Station& b) {
    auto at = [&](const Station& s, float out, float height) { return Place(s.place + s.out * out, height); };
    float foot = GroundPlan::Surface(level - 1), top = GroundPlan::Surface(level), edge = top - Rim;
    faces.Add({at(b, Flare, foot), at(a, Flare, foot), at(a, 0, edge), at(b, 0, edge)},
              PaintOf(colors.cliff[level - 1]));
    faces.Add({at(b, 0, edge), at(a, 0, edge), at(a, -Rim, top), at(b, -Rim, top)},
              PaintOf(colors.rim[level - 1]));
}

// The top between the corner of the tiles and its rounding.
void Terraces::FillInnerCorner(const std::vector<Station>& outline) {
    auto lip = [&](Vector2 place, Vector2 out) {
        return Place(place - out * Rim, GroundPlan::Surface(level));
    };
    // This is the same point that AddCorner gives the tiles around an inner corner, so the fan
    // closes the gap without overlapping their tops.
    Vector3 corner = lip({outline.back().place.x, outline.front().place.y}, {-1, 1});
    // Starts at 2 because the first two stations are the ends of the straight wall; the fan needs
    // just the arc.
    for (size_t i = 2; i < outline.size(); i++) {
        const Station &a = outline[i - 1], &b = outline[i];
        faces.Add({corner, lip(b.place, b.out), lip(a.place, a.out)}, PaintOf(colors.ground[level - 1]));
    }
}

// Where the zone's edge cuts through the slab.
void Terraces::CutSide() {
    float foot = GroundPlan::Surface(level - 1), top = GroundPlan::Surface(level), edge = top - Rim;
    for (int first = -2, last; first <= 2; first = last + 1) {
        last = first;
        if (!Has(first, 2)) continue;
        while (last < 2 && Has(last + 1, 2)) last++;
        auto at = [&](float outward, float height, bool end) {
            int tile = end ? last : first;
            float side = end ? 1 : -1, x = static_cast<float>(tile) + 0.5f * side;
            // An end inside the zone follows the cliff's profile, while one on the zone's corner
            // stays put to meet the neighbour. For level 2 ending at tile 0, x is 0.56 at the
            // foot, 0.53 at the edge and 0.495 at the top.
            if (std::abs(x) < GroundPlan::Half) x += side * (outward - Insets[level]);
            return Place({x, GroundPlan::Half}, height);
        };
        faces.Add({at(Flare, foot, true), at(Flare, foot, false), at(0, edge, false), at(0, edge, true)},
                  PaintOf(colors.cliff[level - 1]));
        faces.Add({at(0, edge, true), at(0, edge, false), at(-Rim, top, false), at(-Rim, top, true)},
                  PaintOf(colors.rim[level - 1]));
    }
}

void Terraces::Tops() {
    for (int z = -2; z <= 2; z++) {
        for (int x = -2; x <= 2; x++) Top(x, z);
    }
}

void Terraces::Top(int x, int z) {
    // The plan is read here with the tile's own coordinates, so the turn left over from earlier
    // work has to go first.
    turns = {0};
    int height = HeightAt(x, z);
    if (height < level || (height > level && !ShowsUnderNext(x, z))) return;
    Outline outline;
    for (int quarters = 0; quarters < 4; quarters++) {
        turns = {quarters};
        // The opposite turn: turning this tile by quarters gives (x, z) again, so AddCorner can
        // treat each of the four corners as the one toward +x and +z.
        glm::ivec2 tile = QuarterTurns{(4 - quarters) % 4}(glm::ivec2(x, z));
        AddCorner(tile.x, tile.y, outline);
    }
    Color color = level == 0 ? colors.joint : colors.ground[level - 1];
    if (!plain && level > 0) {
        // For negative odd sums the remainder is -1, which still counts as true, so the
        // checkerboard goes on unbroken across zero.
        float tint = (noise(x, z) - 0.5f) * 0.012f + ((x + z) % 2 ? TileTint : -TileTint);
        color = Mix(color, {0, 0, 0}, tint);
    }
    Paint paint = PaintOf(color);
    if (!plain && level > 0 && height == level) ShadedStrips(x, z, outline, paint);
    Flat(outline, paint);
}

// A higher slab leaves a little of this one to be seen at its outer corners, and the highest all round.
bool Terraces::ShowsUnderNext(int x, int z) {
    if (level == 0) return false;
    auto higher = [&](int dx, int dz) { return plan.At(x + dx, z + dz) > level; };
    // Below level 3, a higher pair on opposite sides is enough to hide this tile; at level 3 all
    // four sides must be higher.
    bool alongX = higher(-1, 0) && higher(1, 0), alongZ = higher(0, -1) && higher(0, 1);
    return level == 3 ? !(alongX && alongZ) : !(alongX || alongZ);
}

// The tile's corner toward +x and +z, counter-clockwise.
void Terraces::AddCorner(int x, int z, Outline& outline) const {
    // The flat ends where the bevel begins. At level 1 that is 0.045 outside the tile, at level 4
    // it is 0.105 inside.
    float drawn = level == 0 ? 0 : Insets[level] + Rim;
    Vector2 corner = Vector2(x, z) + 0.5f;
    if (!Has(x + 1, z) && !Has(x, z + 1)) {
        // The same center as the arc in Cliff; the radius is smaller by Rim, so these points fall
        // on the upper edge of the walls' bevel.
        Vector2 center = corner - Insets[level] - Round;
        for (int step = arcSteps; step >= 0; step--) {
            outline.push_back(turns(center + (Round - Rim) * OutOfCorner(step)));
        }
        return;
    }
    glm::ivec2 away{0, 0};  // toward the tiles that this slab lacks
    for (int dz = 0; dz <= 1; dz++) {
        for (int dx = 0; dx <= 1; dx++) {
            if (!Has(x + dx, z + dz)) away += glm::ivec2(2 * dx - 1, 2 * dz - 1);
        }
    }
    // Two missing tiles on the +x side add up to (2, 0), so the corner moves in x alone. A single
    // missing tile moves it along both axes, as an inner corner needs.
    outline.push_back(turns(corner - drawn * Vector2(glm::sign(away))));
}

// Cuts off what lies at the foot of cliffs: there the mesh needs corners to carry the shade.
void Terraces::ShadedStrips(int x, int z, Outline& outline, Paint paint) {
    Vector2 center(x, z);
    // Strips are cut from the untouched outline, since the remainder has already lost the corners
    // where two strips meet.
    const Outline whole = outline;
    auto clip = [&](const Outline& from, Vector2 normal, float reach) {
        Vector2 turned = turns(normal);
        return Clip(from, turned, glm::dot(turned, center) + reach);
    };
    for (int quarters = 0; quarters < 4; quarters++) {
        turns = {quarters};
        // Turns the offset and not the tile, as x and z are in the plan's frame here. Has turns
        // its argument itself and so needs the tile turned back, as below.
        auto higher = [&](int dx, int dz) {
            glm::ivec2 way = turns(glm::ivec2(dx, dz));
            return plan.At(x + way.x, z + way.y) > level;
        };
        bool ahead = higher(0, 1), right = higher(1, 0), left = higher(-1, 0);
        glm::ivec2 tile = QuarterTurns{(4 - quarters) % 4}(glm::ivec2(x, z));
        bool outer = !Has(tile.x + 1, tile.y) && !Has(tile.x, tile.y + 1);
        if (ahead) {
            Outline strip = clip(whole, {0, -1}, Shade - 0.5f);
            // Where two neighbouring sides are both higher, their strips meet on the diagonal
            // instead of covering the corner twice.
            if (right) strip = clip(strip, {1, -1}, 0);
            if (left) strip = clip(strip, {-1, -1}, 0);
            Flat(strip, paint);
            outline = clip(outline, {0, 1}, 0.5f - Shade);
        } else if (!right && !outer && higher(1, 1)) {
            // Only the diagonal tile is higher, so a triangle is enough: x + z of at least 0.67
            // from the center cuts 0.33 off both edges of a full tile, which is Shade again.
            Flat(clip(outline, {-1, -1}, Shade - 1), paint);
            outline = clip(outline, {1, 1}, 1 - Shade);
        }
    }
}

// The points are already turned, so they must not pass through Place. Clipping may leave fewer
// than three of them, and then there is no face.
void Terraces::Flat(const Outline& outline, Paint paint) {
    if (outline.size() < 3) return;
    std::vector<Vector3> corners;
    for (Vector2 p : outline) corners.push_back({p.x, GroundPlan::Surface(level), p.y});
    faces.Add(corners, paint);
}

// Spots of crust on the open ground, so that no terrace is one flat color.
void Terraces::Patches() {
    for (int i = 0; i < 12; i++) {
        float size = 0.15f + 0.17f * noise(i, 0, 1);
        Vector2 middle{4.4f * noise(i, 1, 1) - 2.2f, 4.4f * noise(i, 2, 1) - 2.2f};
        int height = plan.At(middle);
        bool fits = height > 0;
        for (int quarters = 0; quarters < 4; quarters++) {
            // Tests the four diagonal points around the spot: with size 0.2 they lie 0.35 away
            // along both axes. A spot too near a step is dropped, not moved, so a zone may get
            // fewer than twelve.
            fits &= plan.At(middle + QuarterTurns{quarters}(Vector2(size + 0.15f))) == height;
        }
        if (!fits) continue;
        Paint paint = PaintOf(Mix(colors.ground[height - 1], colors.rim[height - 1], 0.25f));
        for (int lobe = 0; lobe < 2; lobe++) {
            Vector2 shift{(noise(i, lobe, 3) - 0.5f) * size * 1.6f, (noise(i, lobe, 4) - 0.5f) * size};
            float reach = size * (0.55f + 0.35f * noise(i, lobe, 5)), turn = noise(i, lobe, 6);
            std::vector<Vector3> corners;
            for (int k = 0; k < 6; k++) {
                float angle = Pi / 3 * (static_cast<float>(k) + turn);
                Vector2 p = middle + shift + reach * Vector2(std::cos(angle), 0.7f * std::sin(angle));
                // Lifted a little, so that the spot does not share a plane with the ground beneath
                // it.
                corners.push_back({p.x, GroundPlan::Surface(height) + 0.003f, p.y});
            }
            faces.Add(corners, paint);
        }
    }
}

}  // namespace keepfront
