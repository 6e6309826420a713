#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Math.h"

namespace keepfront {

inline DateTime TrimMilliseconds(DateTime time) {
    return {time.ticks - time.ticks % TimeSpan::PerSecond, time.zone};
}

// A quarter turn, clockwise and counter-clockwise.
inline Vector2 PerpendicularCW(Vector2 v) { return {v.y, -v.x}; }
inline Vector2 PerpendicularCCW(Vector2 v) { return {-v.y, v.x}; }

// The direction as (pitch, yaw, 0) in degrees. Looking up is a negative pitch.
Vector3 YawPitchFromForward(const Vector3& v);

}  // namespace keepfront
