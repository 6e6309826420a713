#pragma once

#include "engine/core/Hash.h"
#include "engine/core/Math.h"
#include "game/data/zones/PathDirection.h"

#include <cstdint>
#include <stdexcept>

namespace keepfront {

// A place on a square grid: X grows to the east, Y to the south. The tiles and the zones of the board are
// counted on grids of their own, which cannot be mixed.
template <class Self>
struct GridPos {
    static constexpr int32_t Y_OFFSET = 10000;
    static constexpr int32_t GLOBAL_OFFSET = 5000;

    int32_t X = 0, Y = 0;

    GridPos() = default;
    GridPos(int32_t x, int32_t y) : X(x), Y(y) {}

    // One number for the place, unique up to 4999 steps east and west of the headquarters.
    int32_t Key() const { return X + Y_OFFSET * Y + GLOBAL_OFFSET; }

    // Distances are squares, both bounds included.
    bool IsInsideDistanceRange(const Self& other, float rangeMinSquare, float rangeMaxSquare) const {
        auto x = static_cast<float>(X - other.X), y = static_cast<float>(Y - other.Y);
        float square = x * x + y * y;
        return rangeMinSquare <= square && square <= rangeMaxSquare;
    }

    Vector2 ConvertToVector2() const { return {static_cast<float>(X), static_cast<float>(Y)}; }

    // The place beside this one.
    Self Next(PathDirection direction) const {
        switch (direction) {
            case PathDirection::north:
                return {X, Y - 1};
            case PathDirection::south:
                return {X, Y + 1};
            case PathDirection::east:
                return {X + 1, Y};
            case PathDirection::west:
                return {X - 1, Y};
            default:
                return {X, Y};
        }
    }

    Self operator+() const { return {X, Y}; }
    Self operator-() const { return {-X, -Y}; }
    Self operator+(const Self& other) const { return {X + other.X, Y + other.Y}; }
    Self operator-(const Self& other) const { return {X - other.X, Y - other.Y}; }
    Self operator*(const Self& other) const { return {X * other.X, Y * other.Y}; }
    Self operator/(const Self& other) const {
        if (other.X == 0 || other.Y == 0) throw std::domain_error("Attempted to divide by zero.");
        return {X / other.X, Y / other.Y};
    }

    bool operator==(const GridPos&) const = default;
    size_t Hash() const { return MixHash(std::hash<int32_t>()(X), std::hash<int32_t>()(Y)); }
};

}  // namespace keepfront
