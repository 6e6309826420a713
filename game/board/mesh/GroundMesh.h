#pragma once

#include "engine/core/Fields.h"
#include "engine/render/MeshData.h"
#include "game/board/places/GroundPlan.h"

#include <array>

namespace keepfront {

// The paints of one biome's land.
struct GroundColors {
    Color road, joint;
    std::array<Color, 4> ground, cliff, rim;  // for the heights 1 to 4
    std::array<Color, 5> strata;              // the block below, from the top
    FIELDS(road, joint, ground, cliff, rim, strata)
};

// With a glow of 1, it shines with its own color.
Paint PaintOf(const Color& color, float glow = 0);

enum class GroundLook {
    Placed,
    Held,        // in the player's hand: the road shines, and the block below is torn out of the ground
    Unexplored,  // plain terraces
    FromAfar,    // the same with a road: a placed zone that is seen from far away
};

// A zone's land as one mesh: rounded terraces with pale rims, roads of loose plates, and the block below.
// The same plan, colors and seed always give the same mesh.
MeshData MakeGround(const GroundPlan& plan, const GroundColors& colors, GroundLook look, uint32_t seed);

}  // namespace keepfront
