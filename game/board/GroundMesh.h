#pragma once

#include "engine/render/MeshData.h"
#include "game/board/GroundPlan.h"

#include <array>

namespace keepfront {

// The paints of one biome's land. All colors are linear.
struct GroundColors {
    Color road, joint;
    std::array<Color, 4> ground, cliff, rim;  // for the heights 1 to 4
    std::array<Color, 5> strata;              // the block below, from the top
    Color held;                               // the light on the road of a zone in the player's hand
};

enum class GroundLook {
    Placed,
    Held,        // in the player's hand: the road shines, and the block below is torn out of the ground
    Unexplored,  // plain terraces
};

// A zone's land as one mesh: rounded terraces with pale rims, roads of loose plates, and the block below.
// The same plan, colors and seed always give the same mesh.
MeshData MakeGround(const GroundPlan& plan, const GroundColors& colors, GroundLook look, uint32_t seed);

}  // namespace keepfront
