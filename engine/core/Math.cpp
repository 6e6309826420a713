/*
 * Geometry and number helpers that keep no state between calls. Angles come in as degrees and are
 * turned into radians inside, while turns are unit quaternions. Movement over time is worked out
 * one step per call, so the caller holds the current value and, for smoothing, the velocity too.
 */
#include "engine/core/Math.h"

#include <charconv>
#include <limits>

namespace keepfront {

void Bounds::Enclose(const Vector3& point) { Enclose(Bounds{point, {}}); }

void Bounds::Enclose(const Bounds& other) {
    // Works on corners: center 0 and extents 1 joined with a point at 3 give -1 to 3, so center 1
    // and extents 2.
    Vector3 low = glm::min(Min(), other.Min()), high = glm::max(Max(), other.Max());
    center = (low + high) * 0.5f;
    extents = (high - low) * 0.5f;
}

Quaternion Euler(float x, float y, float z) {
    // The rightmost factor acts first: z, then x, then y.
    return glm::angleAxis(y * DegreesToRadians, Up) * glm::angleAxis(x * DegreesToRadians, Right) *
           glm::angleAxis(z * DegreesToRadians, Forward);
}

// The cosine and the sine of half an angle, of which these are given.
static Vector2 HalfOf(float cosine, float sine) {
    // The larger half is at least about 0.707, so the division is never by zero, even at a half
    // turn.
    float larger = std::sqrt((1 + std::abs(cosine)) / 2), smaller = sine / (2 * larger);
    return cosine >= 0 ? Vector2(larger, smaller) : Vector2(std::abs(smaller), std::copysign(larger, sine));
}

Quaternion LookRotation(const Vector3& forward, const Vector3& up) {
    float length = glm::length(forward);
    if (length < 1e-8f) return NoTurn;
    Vector3 z = forward / length;
    float flat = std::sqrt(z.x * z.x + z.z * z.z);
    if (up == Up && flat > 1e-4f) {  // as nearly always: a turn to the side, and one up or down
        Vector2 yaw = HalfOf(z.z / flat, z.x / flat), pitch = HalfOf(flat, -z.y);
        // The product yaw * pitch written out, in the order w, x, y, z.
        return {yaw.x * pitch.x, yaw.x * pitch.y, yaw.y * pitch.x, -yaw.y * pitch.y};
    }
    Vector3 x = glm::cross(up, z);
    // With `up` along the view the cross product vanishes, so another axis stands in.
    if (glm::length(x) < 1e-6f) x = glm::cross(std::abs(z.y) > 0.9f ? Forward : Up, z);
    x = glm::normalize(x);
    return glm::normalize(glm::quat_cast(glm::mat3(x, glm::cross(z, x), z)));
}

float MoveTowards(float current, float target, float step) {
    return std::abs(target - current) <= step ? target : current + std::copysign(step, target - current);
}

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float step) {
    float spring = 2 / std::max(smoothTime, 0.0001f), x = spring * step;
    float damping = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    float off = current - target, pulled = (velocity + spring * off) * step;
    float next = target + (off + pulled) * damping;
    velocity = (velocity - spring * pulled) * damping;
    // Passing the target ends the motion there: from 1 towards 0, a result of -0.1 becomes 0 with
    // no velocity.
    if (step <= 0 || (off > 0) != (next < target)) return next;
    velocity = 0;
    return target;
}

Quaternion RotateTowards(const Quaternion& current, const Quaternion& target, float degrees) {
    // A quaternion and its negative are the same turn, hence the absolute value; rounding above 1
    // would make acos NaN.
    float way = std::min(std::abs(glm::dot(current, target)), 1.0f);
    float angle = 2 * std::acos(way) * RadiansToDegrees;
    return angle <= degrees || angle < 1e-4f ? target : glm::slerp(current, target, degrees / angle);
}

int32_t RoundToInt(float value) { return ToInt(std::nearbyint(value)); }

int32_t ToInt(double value) {
    using Limit = std::numeric_limits<int32_t>;
    // Casting NaN or a number out of range is undefined, so NaN becomes 0 and 3e9 becomes
    // 2147483647.
    if (std::isnan(value)) return 0;
    if (value <= Limit::min()) return Limit::min();
    return value >= Limit::max() ? Limit::max() : static_cast<int32_t>(value);
}

std::optional<double> ReadNumber(std::string_view text) {
    // from_chars takes no leading plus.
    if (text.starts_with('+')) text.remove_prefix(1);
    double number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be a number: "12px" gives nothing.
    if (text.empty() || error != std::errc() || end != text.data() + text.size()) return {};
    return number;
}

}  // namespace keepfront
