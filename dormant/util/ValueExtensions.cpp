/*
 * Measures a direction against its projection onto the ground plane and takes the signs from its
 * components, as Angle gives none.
 */
#include "dormant/util/ValueExtensions.h"

namespace keepfront {

static float Angle(const Vector3& a, const Vector3& b) {
    float lengths = std::sqrt(glm::dot(a, a) * glm::dot(b, b));
    if (lengths < 1e-15f) return 0;
    // Rounding can push the cosine just past 1, where acos gives NaN.
    return std::acos(std::clamp(glm::dot(a, b) / lengths, -1.0f, 1.0f)) * RadiansToDegrees;
}

Vector3 YawPitchFromForward(const Vector3& v) {
    Vector3 flat{v.x, 0, v.z};
    float yaw = Angle(flat, Forward), pitch = Angle(v, flat);
    return {v.y > 0 ? -pitch : pitch, v.x < 0 ? -yaw : yaw, 0};
}

}  // namespace keepfront
