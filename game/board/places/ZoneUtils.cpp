/*
 * Turns tiles and path directions by an angle. Both bring the angle into one full turn first;
 * tiles then go counter-clockwise with y up, directions clockwise on the compass.
 */
#include "game/board/places/ZoneUtils.h"

namespace keepfront {

// fmod keeps the sign, so 360 is added first: -90 becomes 270. The angle must not lie below -360,
// or the result can be negative.
static float FullTurnsAway(float angle) { return std::fmod(angle + 360, 360.0f); }

glm::ivec2 ZoneUtils::Vecton2IntRotation(int32_t sourceX, int32_t sourceY, float sourceAngle) {
    float angle = FullTurnsAway(sourceAngle);
    if (angle == 0) return {sourceX, sourceY};
    float sine = std::sin(angle * DegreesToRadians), cosine = std::cos(angle * DegreesToRadians);
    auto x = static_cast<float>(sourceX), y = static_cast<float>(sourceY);
    // Sine and cosine of a quarter turn are not exact in floats, hence the rounding: (2, 1) by 90
    // gives (-1, 2).
    return {RoundToInt(cosine * x - sine * y), RoundToInt(sine * x + cosine * y)};
}

PathDirection ZoneUtils::RotateDirectionToRight(PathDirection direction) {
    switch (direction) {
        case PathDirection::north:
            return PathDirection::east;
        case PathDirection::east:
            return PathDirection::south;
        case PathDirection::south:
            return PathDirection::west;
        case PathDirection::west:
            return PathDirection::north;
        default:
            return PathDirection::none;
    }
}

PathDirection ZoneUtils::RotateDirection(PathDirection sourceDirection, float sourceAngle) {
    PathDirection direction = sourceDirection;
    // -90 becomes 270 and takes three steps, so north ends at west; a rest under 90 turns nothing.
    for (float angle = FullTurnsAway(sourceAngle); angle >= 90; angle -= 90) {
        direction = RotateDirectionToRight(direction);
    }
    return direction;
}

}  // namespace keepfront
