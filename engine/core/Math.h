#pragma once

// Vectors, turns and colours. The world is left-handed: x to the east, y up, z into the picture.

#include <cmath>
#include <cstdint>
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>
#include <optional>
#include <string_view>

namespace keepfront {

using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat;
using Matrix = glm::mat4;

constexpr float Pi = 3.14159265358979f;
constexpr float DegreesToRadians = Pi / 180;
constexpr float RadiansToDegrees = 180 / Pi;

constexpr Vector3 Up{0, 1, 0};
constexpr Vector3 Forward{0, 0, 1};
constexpr Vector3 Right{1, 0, 0};
const Quaternion NoTurn{1, 0, 0, 0};

struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    bool Contains(Vector2 p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
    bool operator==(const Rect&) const = default;
};

struct Bounds {
    Vector3 center{}, extents{};
    Vector3 Min() const { return center - extents; }
    Vector3 Max() const { return center + extents; }
    void Enclose(const Vector3& point);
    void Enclose(const Bounds& other);
    bool operator==(const Bounds&) const = default;
};

// Turns in degrees, about z, then x, then y.
Quaternion Euler(float x, float y, float z);
inline Quaternion Yaw(float degrees) { return glm::angleAxis(degrees * DegreesToRadians, Up); }

// The turn that points z along `forward`, with y as near to `up` as it gets. No direction, no turn.
Quaternion LookRotation(const Vector3& forward, const Vector3& up = Up);

float MoveTowards(float current, float target, float step);
// Follows its target like a damped spring: the velocity is kept from step to step.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float step);
Quaternion RotateTowards(const Quaternion& current, const Quaternion& target, float degrees);

// The whole number as the platform's designers expect it: halves go to the even neighbour.
int32_t RoundToInt(float value);
// Float to integer that stops at the ends of the range; what is no number becomes 0.
int32_t ToInt(double value);

// The whole text is a number, written "2.5" or "+2.5" whatever the player's country does.
std::optional<double> ReadNumber(std::string_view text);

}  // namespace keepfront
