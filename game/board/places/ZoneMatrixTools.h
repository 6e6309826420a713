#pragma once

#include "engine/core/Math.h"

namespace keepfront {

// From the board's grids to places in the world.
struct ZoneMatrixTools {
    static constexpr float WORLD_SIZE_OF_ZONE = 5;
    static constexpr float TILE_OFFSET_FOR_ROTATION = -2;

    // The middle of a zone on one axis.
    static float ConvertMatrixCoordToWorldCoord(int32_t zoneCoord) {
        return static_cast<float>(zoneCoord) * WORLD_SIZE_OF_ZONE;
    }

    // A tile of a zone that is turned by quarters. Other turns are reported, and answered with the origin.
    static Vector3 ConvertTileCoordToWorldCoord(int32_t zoneRotation, int32_t zoneX, int32_t zoneZ,
                                                int32_t tileX, int32_t tileZ, int32_t tileHeight);

    // Counter-clockwise, with x to the right and y up.
    static Vector2 RotateVector(const Vector2& vector, float angleInDegrees);
};

}  // namespace keepfront
