#pragma once

#include "engine/core/Math.h"

namespace keepfront {

constexpr float Nothing = 1e-5f;

// Of length 1, or none at all.
inline Vector2 Direction(const Vector2& v) {
    float length = glm::length(v);
    return length > Nothing ? v / length : Vector2(0);
}

inline float Cross(const Vector2& a, const Vector2& b) { return a.x * b.y - a.y * b.x; }

}  // namespace keepfront
