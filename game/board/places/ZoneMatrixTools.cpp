/*
 * Turns a tile of a rotated zone into a place in the world: the tile is turned about tile (2, 2),
 * moved by the zone's place on the board, and lifted by a quarter of a unit per step of height.
 */
#include "game/board/places/ZoneMatrixTools.h"

#include "engine/core/Log.h"

namespace keepfront {

Vector3 ZoneMatrixTools::ConvertTileCoordToWorldCoord(int32_t zoneRotation, int32_t zoneX, int32_t zoneZ,
                                                      int32_t tileX, int32_t tileZ, int32_t tileHeight) {
    if (zoneRotation != 0 && zoneRotation != 90 && zoneRotation != 180 && zoneRotation != 270) {
        Log::Error("Unsupported zoneRotation {}", zoneRotation);
        return Vector3(0);
    }
    // With rotation 0, tile (4, 1) of zone (1, 0) is shifted to (2, -1), and the return takes the
    // shift off again: x is 5 + 2 + 2 = 9, z is -1 + 2 = 1.
    Vector2 shifted = Vector2(tileX, tileZ) + TILE_OFFSET_FOR_ROTATION;
    Vector2 turned = glm::floor(RotateVector(shifted, static_cast<float>(zoneRotation)));
    return {ConvertMatrixCoordToWorldCoord(zoneX) + turned.x - TILE_OFFSET_FOR_ROTATION,
            static_cast<float>(tileHeight) * 0.25f,
            ConvertMatrixCoordToWorldCoord(zoneZ) + turned.y - TILE_OFFSET_FOR_ROTATION};
}

Vector2 ZoneMatrixTools::RotateVector(const Vector2& vector, float angleInDegrees) {
    double radians = angleInDegrees * DegreesToRadians;
    double sine = std::sin(radians), cosine = std::cos(radians);
    return {static_cast<float>(vector.x * cosine - vector.y * sine),
            static_cast<float>(vector.x * sine + vector.y * cosine)};
}

}  // namespace keepfront
