#pragma once

#include "engine/core/Math.h"
#include "game/data/zones/PathDirection.h"

namespace keepfront {

// Turns tiles and directions. A zone that is turned by an angle has the pattern's tile Vecton2IntRotation(x,
// y, angle) at its own tile (x, y); the other way round it goes by the negated angle.
struct ZoneUtils {
    static glm::ivec2 Vecton2IntRotation(int32_t sourceX, int32_t sourceY, float sourceAngle);

    // By one quarter: north becomes east.
    static PathDirection RotateDirectionToRight(PathDirection direction);
    static PathDirection RotateDirection(PathDirection sourceDirection, float sourceAngle);
};

}  // namespace keepfront
