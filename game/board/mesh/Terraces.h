#pragma once

#include "game/board/mesh/FlatFaces.h"
#include "game/board/mesh/GroundMesh.h"

#include <vector>

namespace keepfront {

// The land above the road: each step of height is a slab of its own with round corners, a flaring foot and a
// pale bevelled rim. On the zone's cut sides the rim is painted, so that it vanishes where the next zone
// joins.
class Terraces {
public:
    Terraces(const GroundPlan& plan, const GroundColors& colors, bool plain, PlaceNoise noise,
             FlatFaces& faces)
        : plan(plan), colors(colors), plain(plain), arcSteps(plain ? 2 : 3), noise(noise), faces(faces) {}

    void Build();

    // How far from a cliff its shade reaches on the ground.
    static constexpr float Shade = 0.33f;

private:
    // A place on a slab's outline, and the way out of the slab there.
    struct Station {
        Vector2 place, out;
    };

    const GroundPlan& plan;
    const GroundColors& colors;
    bool plain;
    int arcSteps;  // faces of a round corner
    PlaceNoise noise;
    FlatFaces& faces;
    QuarterTurns turns{};
    int level = 0;

    int HeightAt(int x, int z) const;
    bool Has(int x, int z) const { return HeightAt(x, z) >= level; }

    void Cliffs();
    void Cliff(int first, int last, int z);
    Vector2 OutOfCorner(int step) const;
    void Wall(const Station& a, const Station& b);
    void FillInnerCorner(const std::vector<Station>& outline);
    void CutSide();

    void Tops();
    void Top(int x, int z);
    bool ShowsUnderNext(int x, int z);
    void AddCorner(int x, int z, Outline& outline) const;
    void ShadedStrips(int x, int z, Outline& outline, Paint paint);
    void Flat(const Outline& outline, Paint paint);
    void Patches();

    Vector3 Place(Vector2 place, float height) const;
};

}  // namespace keepfront
