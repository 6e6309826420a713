#pragma once

#include "engine/core/Math.h"

namespace keepfront {

// The way of a unit from one goal to the next, on a lane beside the middle of its path. Where the path turns
// the way is a curve, and the section after that bends on into the new direction.
class PathSection {
public:
    float normalOffset = 0;       // the lane: tiles to the left of the middle
    float tangentLength = 0.35f;  // how long a curve keeps its direction
    bool isDirect = false;        // leads straight through the air, and ends in the middle

    Vector3 previousGoal{0}, currentGoal{0}, nextGoal{0};
    float distance = 0, currentDistance = 0;  // its length, and what is done of it

    // The first section of a path: `firstDot` is the middle of the tile on which it begins.
    void Begin(const Vector3& start, const Vector3& firstDot, const Vector3& goal, const Vector3& next);
    // The one behind this.
    void Continue(const Vector3& goal, const Vector3& next);

    // The part that is done, from 0 to 1; a section without length is done at once.
    float Progress() const { return distance > 0 ? std::min(currentDistance / distance, 1.0f) : 1; }
    Vector3 PositionAt(float part) const;
    Vector3 DirectionAt(float part) const;
    // The place on the curve so many tiles ahead.
    Vector3 PositionAhead(float tiles) const;

private:
    Vector3 curveP0{0}, curveP1{0}, curveP2{0}, curveP3{0};
    Vector3 lastTangent{0};  // at the end of the section before, pointing back
    bool isCorner = false, wasCorner = false;

    bool IsCurved() const { return isCorner || wasCorner || isDirect; }
    void SetSectionData();
    Vector3 CurrentModifiedGoal() const;
};

}  // namespace keepfront
