/*
 * Works out the lane a unit follows from goal to goal, one section at a time. Begin lays the first
 * section and Continue each later one, both through SetSectionData, which starts a curve where the
 * last one ended and in the same direction, so the way has no jump or kink. The lane, the tangent
 * length and isDirect are read while a section is laid, so they must be set before.
 */
#include "game/entities/units/PathSection.h"

#include "framework/util/CurveUtil.h"

namespace keepfront {

// Two equal points give a zero vector instead of a division by zero.
static Vector3 Normalized(const Vector3& way) {
    float length = glm::length(way);
    return length > 0.00001f ? way / length : Vector3(0);
}

// To the left of a direction, as long as it.
static Vector3 LeftOf(const Vector3& direction) { return {-direction.z, 0, direction.x}; }

void PathSection::Begin(const Vector3& start, const Vector3& firstDot, const Vector3& goal,
                        const Vector3& next) {
    previousGoal = start;
    currentGoal = goal;
    nextGoal = next;
    lastTangent = Normalized(start - firstDot);
    isCorner = false;
    // SetSectionData starts from the old curveP3, so the lane's starting point is put there.
    curveP3 = start + normalOffset * LeftOf(Normalized(next - goal));
    SetSectionData();
}

void PathSection::Continue(const Vector3& goal, const Vector3& next) {
    previousGoal = std::exchange(currentGoal, goal);
    nextGoal = next;
    SetSectionData();
}

void PathSection::SetSectionData() {
    wasCorner = isCorner;
    // From (0,0,0) by (1,0,0) to (1,0,1) the dot product is 0.71, a corner; straight on it is 1.
    isCorner = glm::dot(Normalized(currentGoal - previousGoal), Normalized(nextGoal - previousGoal)) < 0.9f;

    curveP0 = curveP3;
    curveP3 = CurrentModifiedGoal();
    distance = glm::distance(curveP0, curveP3);
    float arm = tangentLength * (isDirect ? 1 : distance);
    curveP1 = curveP0 - lastTangent * arm;
    curveP2 = curveP3 + Normalized((isDirect ? currentGoal : previousGoal) - nextGoal) * arm;
    if (IsCurved()) distance = CurveUtil::ApproximateBezierLength(5, curveP0, curveP1, curveP2, curveP3);

    lastTangent = Normalized(curveP2 - curveP3);
    currentDistance = 0;
}

// A corner is cut: its section ends on the inside, not in the middle of the tile.
Vector3 PathSection::CurrentModifiedGoal() const {
    if (isDirect) return currentGoal;
    if (!isCorner) return currentGoal + normalOffset * LeftOf(Normalized(nextGoal - currentGoal));
    Vector3 in = previousGoal + 0.75f * Normalized(currentGoal - previousGoal);
    Vector3 out = nextGoal + 0.75f * Normalized(currentGoal - nextGoal);
    // For the same turn the middle of this curve is about (0.78, 0, 0.22).
    return CurveUtil::CubicBezier(0.5f, previousGoal, in, out, nextGoal) +
           0.5f * normalOffset * LeftOf(CurveUtil::GetTangent(0.5f, previousGoal, in, out, nextGoal));
}

Vector3 PathSection::PositionAt(float part) const {
    if (!IsCurved()) return glm::mix(curveP0, curveP3, part);
    return CurveUtil::CubicBezier(part, curveP0, curveP1, curveP2, curveP3);
}

Vector3 PathSection::DirectionAt(float part) const {
    if (!IsCurved()) return Normalized(curveP3 - curveP0);
    return Normalized(CurveUtil::GetTangent(part, curveP0, curveP1, curveP2, curveP3));
}

Vector3 PathSection::PositionAhead(float tiles) const {
    float part = distance > 0 ? std::min((currentDistance + tiles) / distance, 1.0f) : 1;
    return CurveUtil::CubicBezier(part, curveP0, curveP1, curveP2, curveP3);
}

}  // namespace keepfront
