#pragma once

#include "engine/core/Enum.h"
#include "engine/ui/UiBehaviour.h"

#include <vector>

namespace keepfront {

ENUM(HandleMode, Free, Aligned, Mirrored)

// An anchor and its two handles, all as places.
struct BezierPoint2D {
    Vector2 position{0}, previousPosition{0}, nextPosition{0};
    FIELDS(position, previousPosition, nextPosition)
};

class UIBezierPoint {
public:
    UIBezierPoint() = default;
    UIBezierPoint(const BezierPoint2D& point, HandleMode mode) : point(point), handleMode(mode) {}

    const BezierPoint2D& Point() const { return point; }
    void SetPoint(const BezierPoint2D& value) { point = value; }
    const Vector2& Position() const { return point.position; }
    void SetPosition(const Vector2& value) { point.position = value; }  // the handles stay

    HandleMode GetHandleMode() const { return handleMode; }
    void SetHandleMode(HandleMode value);

    // Aligned handles lie on one line through the anchor, mirrored ones also equally far from it.
    void SetPreviousPosition(const Vector2& value);
    void SetNextPosition(const Vector2& value);

    FIELDS(handleMode, point)

private:
    friend class UIBezierSpline;
    BezierPoint2D point;
    HandleMode handleMode = HandleMode::Free;

    void Follow(const Vector2& moved, Vector2& other) const;
};

class UIBezierSpline;

// Parameters of a spline that lie equally far apart on its way.
struct EvenlySpacedTsContainer {
    const UIBezierSpline* spline = nullptr;
    float splineLength = 0;
    std::vector<float> evenlySpacedTs;

    float GetNormalizedTAtDistance(float distance) const;
    float GetNormalizedTAtPercentage(float part) const;
    float GetPercentageAtNormalizedT(float t) const;
};

// Curves from anchor to anchor. A parameter from 0 to 1 runs through all of them.
class UIBezierSpline : public UiBehaviour {
public:
    std::vector<UIBezierPoint> points;
    bool loop = false;  // the last point leads back to the first
    FIELDS(points, loop)

    int Count() const { return static_cast<int>(points.size()); }
    UIBezierPoint& operator[](int index) { return points.at(index); }
    void SetPoints(const std::vector<BezierPoint2D>& value);

    Vector2 Evaluate(float t) const;
    Vector2 EvaluateTangent(float t) const;

    EvenlySpacedTsContainer CalculateEvenlySpacedTs(float resolution, float accuracy) const;
    // Made when first asked for, and kept whatever happens to the points.
    const EvenlySpacedTsContainer& EvenlySpacedTs();
    void SetEvenlySpacedTs(EvenlySpacedTsContainer value) { evenlySpacedTs = std::move(value); }

    void Linearize();
    void Rotate(float degrees);
    void Scale(float factor);
    void FlipX();
    void FlipY();

private:
    std::optional<EvenlySpacedTsContainer> evenlySpacedTs;

    struct Segment {
        Vector2 p0, p1, p2, p3;
        Vector2 At(float t) const;
        float RoughLength() const;
    };
    int SegmentCount() const { return loop ? Count() : Count() - 1; }
    Segment GetSegment(int index) const;
    std::pair<Segment, float> Find(float t) const;
    template <class Change>
    void ChangeAll(Change change);
};

}  // namespace keepfront
