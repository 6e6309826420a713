#pragma once

#include "engine/core/Math.h"

#include <optional>
#include <vector>

namespace keepfront {

class OrbitRig;

// What somebody sees: the place on the ground in the middle, how widely, and from which side.
struct BoardView {
    Vector3 place{0};
    float zoom = 0;     // the lens's field of view
    float heading = 0;  // of the rig
};

// Finds out how near a view can come to a board, while no part of it lies behind what stands on the screen.
class BoardFit {
public:
    // The screen, the part of it that can be seen, and what stands there, in pixels.
    BoardFit(const OrbitRig& rig, const Vector2& screen, const Rect& safe, const std::vector<Rect>& keys);

    void Add(const Vector3& low, const Vector3& high) { parts.emplace_back(low, high); }

    BoardView Nearest(float heading, float minZoom) const;

    // Whether a part of the board is hidden, anywhere or on this side of the screen.
    bool Hides(const BoardView& view, const Vector2& side = {}) const;

private:
    // On the screen, lengths are halves of its height, measured from the middle.
    struct Area {
        Vector2 low, high;
    };
    struct Outline;
    struct Fit {
        float scale;
        Vector2 shift;
    };

    std::vector<std::pair<Vector3, Vector3>> parts;  // the lowest and the highest corner of each
    Area screen;
    std::vector<Area> keys;
    float pitch, distance;

    Vector2 Project(const BoardView& view, const Quaternion& back, const Vector3& place) const;
    Outline Look(const BoardView& view) const;
    bool Hides(const Outline& seen, float scale, const Vector2& side) const;
    Fit FindFit(const Outline& seen, float most) const;
    std::optional<Vector2> FindShift(const Outline& seen, float scale) const;
    std::optional<float> FindRise(const Outline& seen, float scale, float aside) const;
};

}  // namespace keepfront
