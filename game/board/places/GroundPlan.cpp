/*
 * Cuts flat shapes along a line and makes repeatable noise from a seed and a place; neither keeps
 * state.
 */
#include "game/board/places/GroundPlan.h"

namespace keepfront {

float PlaceNoise::operator()(int x, int z, int kind) const {
    uint32_t h = seed;
    for (int part : {x, z, kind}) {
        h = (h ^ static_cast<uint32_t>(part)) * 0x9E3779B1u;
        h ^= h >> 15;
    }
    h *= 0x85EBCA77u;
    // Dividing 24 bits by 2 to the 24th keeps the result below 1.
    return static_cast<float>((h ^ h >> 13) & 0xFFFFFF) / 0x1000000;
}

Outline Clip(const Outline& outline, Vector2 normal, float reach) {
    Outline inside;
    for (size_t i = 0; i < outline.size(); i++) {
        Vector2 a = outline[i], b = outline[(i + 1) % outline.size()];
        float before = glm::dot(normal, a) - reach, after = glm::dot(normal, b) - reach;
        if (before <= 0) inside.push_back(a);
        if ((before < 0 && after > 0) || (before > 0 && after < 0)) {
            // From (0, 0) to (4, 0) with normal (1, 0) and reach 1 the distances are -1 and 3, so
            // the cut lies at (1, 0).
            inside.push_back(a + (b - a) * (before / (before - after)));
        }
    }
    return inside;
}

}  // namespace keepfront
