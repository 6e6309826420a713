/*
 * Evaluates a chain of cubic Bezier curves by one parameter, and builds tables of parameters that
 * lie evenly along it. Each segment takes an equal share of the parameter, whatever its length,
 * and Find splits a parameter into a segment and a part of it. CalculateEvenlySpacedTs walks the
 * segments in small samples; the container's methods then translate between distance, share of the
 * way and parameter. The container reads loop through a plain pointer to its spline, so the spline
 * has to outlive it.
 */
#include "dormant/lines/UIBezierSpline.h"

#include "dormant/lines/LineMath.h"
#include "framework/util/CurveUtil.h"

namespace keepfront {

COMPONENT(UIBezierSpline)

// -- handles -------------------------------------------------------------------------------

void UIBezierPoint::Follow(const Vector2& moved, Vector2& other) const {
    // Reflects through the anchor: with the anchor at (5,5), a handle moved to (3,5) puts the
    // other at (7,5).
    if (handleMode == HandleMode::Mirrored) other = point.position * 2.0f - moved;
    // The other handle keeps its own distance and changes just its direction. A handle that lies
    // on the anchor has no direction and draws the other onto the anchor too.
    if (handleMode == HandleMode::Aligned)
        other = point.position - Direction(moved - point.position) * glm::distance(other, point.position);
}

void UIBezierPoint::SetHandleMode(HandleMode value) {
    // The previous handle leads here, and the next one gives way.
    if (std::exchange(handleMode, value) != value) Follow(point.previousPosition, point.nextPosition);
}

void UIBezierPoint::SetPreviousPosition(const Vector2& value) {
    if (glm::distance(value, point.previousPosition) < Nothing) return;
    point.previousPosition = value;
    Follow(value, point.nextPosition);
}

void UIBezierPoint::SetNextPosition(const Vector2& value) {
    if (glm::distance(value, point.nextPosition) < Nothing) return;
    point.nextPosition = value;
    Follow(value, point.previousPosition);
}

// -- the curve -----------------------------------------------------------------------------

Vector2 UIBezierSpline::Segment::At(float t) const { return CurveUtil::CubicBezier(t, p0, p1, p2, p3); }

// The straight way between the ends is never longer than the curve, and the way over the handles
// never shorter, so their mean is a cheap estimate.
float UIBezierSpline::Segment::RoughLength() const {
    return (glm::distance(p0, p1) + glm::distance(p1, p2) + glm::distance(p2, p3) + glm::distance(p0, p3)) /
           2;
}

UIBezierSpline::Segment UIBezierSpline::GetSegment(int index) const {
    const BezierPoint2D &from = points[index].Point(), &to = points[(index + 1) % points.size()].Point();
    return {from.position, from.nextPosition, to.previousPosition, to.position};
}

void UIBezierSpline::SetPoints(const std::vector<BezierPoint2D>& value) {
    points.clear();
    for (const BezierPoint2D& point : value) points.emplace_back(point, HandleMode::Free);
}

// Corrects by one turn: -0.25 gives 0.75 and 1.25 gives 0.25. The second test also catches a tiny
// negative t that rounds up to 1.
static float Wrapped(float t) {
    if (t < 0) t += 1;
    return t >= 1 ? t - 1 : t;
}

std::pair<UIBezierSpline::Segment, float> UIBezierSpline::Find(float t) const {
    // With 4 segments a t of 0.6 gives 2.4, so segment 2 and part 0.4.
    float x = std::max(t, 0.0f) * static_cast<float>(SegmentCount());
    int index = std::max(std::min(static_cast<int>(x), SegmentCount() - 1), 0);  // one point leads to itself
    return {GetSegment(index), x - static_cast<float>(index)};
}

Vector2 UIBezierSpline::Evaluate(float t) const {
    if (points.empty()) return Vector2(0);
    if (loop) t = Wrapped(t);
    if (!loop && t <= 0) return points.front().Position();
    if (!loop && t >= 1) return points.back().Position();
    auto [segment, part] = Find(t);
    return segment.At(part);
}

Vector2 UIBezierSpline::EvaluateTangent(float t) const {
    if (points.empty()) return Vector2(0);
    const BezierPoint2D &first = points.front().Point(), &last = points.back().Point();
    if (loop) t = Wrapped(t);
    // Three times the handle's offset is the derivative of a cubic at its end, per unit of the
    // segment's own parameter, not of the whole t.
    if (!loop && t <= 0) return (first.nextPosition - first.position) * 3.0f;
    if (!loop && t >= 1) return (last.position - last.previousPosition) * 3.0f;
    auto [segment, part] = Find(t);
    return CurveUtil::GetTangent(part, segment.p0, segment.p1, segment.p2, segment.p3);
}

// -- even steps -----------------------------------------------------------------------------

EvenlySpacedTsContainer UIBezierSpline::CalculateEvenlySpacedTs(float resolution, float accuracy) const {
    EvenlySpacedTsContainer result{.spline = this, .evenlySpacedTs = {0}};
    std::vector<float>& list = result.evenlySpacedTs;
    int count = points.empty() ? 0 : SegmentCount();
    float whole = 0;
    for (int i = 0; i < count; i++) whole += GetSegment(i).RoughLength();
    if (whole <= Nothing || resolution <= 0 || accuracy <= 0) {
        list.push_back(1);
        return result;
    }
    // resolution counts the steps in a segment of average length, and accuracy says roughly how
    // many samples go into each step.
    float average = whole / static_cast<float>(count), step = average / resolution;
    float toNext = step, walked = 0;
    Vector2 before = points.front().Position();
    for (int i = 0; i < count; i++) {
        Segment segment = GetSegment(i);
        // Anchors that lie in one place are passed in one step.
        float rough = segment.RoughLength();
        float grain = rough > Nothing ? 1 / (resolution * accuracy * rough / average) : 1;
        for (float t = 0; t < 1;) {
            float next = std::min(t + grain, 1.0f);
            Vector2 place = segment.At(next);
            float ahead = glm::distance(place, before);
            // One sample may pass several marks. With t 0.2, next 0.4, ahead 4 and toNext 1 the
            // mark falls at 0.2 + 0.2 * 1 / 4 = 0.25, and the rest is measured anew from there.
            while (ahead >= toNext) {
                t += (next - t) * toNext / ahead;
                list.push_back((static_cast<float>(i) + t) / static_cast<float>(count));
                ahead = glm::distance(place, segment.At(t));
                toNext = step;
                walked += step;
            }
            // What is left carries over into the next sample, also across anchors. It stays above
            // 0, because the loop ended with ahead below toNext.
            toNext -= ahead;
            before = place;
            t = next;
        }
    }
    // A last mark within half a step of the end gives way to the end itself. The length still
    // counts it: step 2, walked 10 and toNext 1.5 give 10.5.
    if (toNext >= step / 2 && list.size() > 1) list.pop_back();
    list.push_back(1);
    result.splineLength = walked + step - toNext;
    return result;
}

const EvenlySpacedTsContainer& UIBezierSpline::EvenlySpacedTs() {
    if (!evenlySpacedTs) evenlySpacedTs = CalculateEvenlySpacedTs(10, 3);
    return *evenlySpacedTs;
}

float EvenlySpacedTsContainer::GetNormalizedTAtDistance(float distance) const {
    return GetNormalizedTAtPercentage(splineLength > 0 ? distance / splineLength : 0);
}

float EvenlySpacedTsContainer::GetNormalizedTAtPercentage(float part) const {
    if (spline->loop) part -= std::floor(part);
    if (part <= 0) return 0;
    if (part >= 1) return 1;
    // With the table 0, 0.2, 0.6, 1 a part of 0.5 gives x = 1.5, halfway between 0.2 and 0.6, so
    // 0.4. The table needs at least two entries, and the min keeps i + 1 inside it.
    float x = part * static_cast<float>(evenlySpacedTs.size() - 1);
    size_t i = std::min(static_cast<size_t>(x), evenlySpacedTs.size() - 2);
    return glm::mix(evenlySpacedTs[i], evenlySpacedTs[i + 1], x - static_cast<float>(i));
}

float EvenlySpacedTsContainer::GetPercentageAtNormalizedT(float t) const {
    if (spline->loop) t = Wrapped(t);
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    // The way back: in the table 0, 0.2, 0.6, 1 a t of 0.4 finds 0.6 at index 2, and (2 - 0.2 /
    // 0.4) / 3 is 0.5. Since t is above 0 and the table begins with 0, there is an entry before
    // the one found.
    auto above = std::ranges::lower_bound(evenlySpacedTs, t);
    float low = *(above - 1), index = static_cast<float>(above - evenlySpacedTs.begin());
    return (index - (*above - t) / (*above - low)) / static_cast<float>(evenlySpacedTs.size() - 1);
}

// -- changes to the whole ---------------------------------------------------------------------

// Every other point lays its own handles on the straight ways to its neighbours, and theirs that face it.
void UIBezierSpline::Linearize() {
    constexpr float Part = 0.3f, Most = 50;
    size_t count = points.size();
    if (count < 2) return;
    for (size_t k = 0; k < count; k += 2) {
        BezierPoint2D& point = points[k].point;
        auto reach = [&](const BezierPoint2D& other) {
            Vector2 way = other.position - point.position;
            // Neighbours 100 apart get handles of 30, those 400 apart get the limit of 50. The
            // handles are written directly, so the handle modes take no part.
            return Direction(way) * std::min(Part * glm::length(way), Most);
        };
        if (k > 0 || loop) {
            BezierPoint2D& previous = points[k > 0 ? k - 1 : count - 1].point;
            point.previousPosition = point.position + reach(previous);
            previous.nextPosition = previous.position - reach(previous);
        }
        if (k + 1 < count) {
            BezierPoint2D& next = points[k + 1].point;
            point.nextPosition = point.position + reach(next);
            next.previousPosition = next.position - reach(next);
        }
    }
}

// Handles are places, not offsets, so they need the same change as their anchor. Changes work
// about the origin and go past Follow.
template <class Change>
void UIBezierSpline::ChangeAll(Change change) {
    for (UIBezierPoint& one : points) {
        for (Vector2* place : {&one.point.position, &one.point.previousPosition, &one.point.nextPosition})
            *place = change(*place);
    }
}

void UIBezierSpline::Rotate(float degrees) {
    float cos = std::cos(degrees * DegreesToRadians), sin = std::sin(degrees * DegreesToRadians);
    ChangeAll([&](const Vector2& v) { return Vector2(v.x * cos - v.y * sin, v.x * sin + v.y * cos); });
}

void UIBezierSpline::Scale(float factor) {
    ChangeAll([&](const Vector2& v) { return v * factor; });
}

void UIBezierSpline::FlipX() {
    ChangeAll([](const Vector2& v) { return Vector2(-v.x, v.y); });
}

void UIBezierSpline::FlipY() {
    ChangeAll([](const Vector2& v) { return Vector2(v.x, -v.y); });
}

}  // namespace keepfront
