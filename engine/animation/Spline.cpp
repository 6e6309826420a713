/*
 * Turns a fraction of the way into a position, tangent and up vector in the world, with one cubic
 * for each pair of neighbouring points.
 */
#include "engine/animation/Spline.h"

namespace keepfront {

COMPONENT(Spline)

// Each point is passed in the direction from the one before it to the one after it.
SplinePoint Spline::At(float t) const {
    const Transform& place = GetTransform();
    if (points.size() < 2)
        return {.position = points.empty() ? place.Position() : place.TransformPoint(points[0])};
    // Each stretch takes the same share of t, however long it is: with 4 points, 0.5 gives way
    // 1.5, so s 0.5 between points 1 and 2. At t 1 the cap on from keeps to in range, with s 1.
    const float way = std::clamp(t, 0.0f, 1.0f) * static_cast<float>(points.size() - 1);
    const size_t last = points.size() - 1, from = std::min(static_cast<size_t>(way), last - 1), to = from + 1;
    const Vector3 &a = points[from], &b = points[to];
    const Vector3 leave = from > 0 ? (b - points[from - 1]) / 2.0f : b - a;
    const Vector3 arrive = to < last ? (points[to + 1] - a) / 2.0f : b - a;
    const float s = way - static_cast<float>(from);
    const Vector3 bend = leave + arrive - 2.0f * (b - a), turn = 3.0f * (b - a) - 2.0f * leave - arrive;
    return {place.TransformPoint(a + s * (leave + s * (turn + s * bend))),
            place.Rotation() * (leave + s * (2.0f * turn + 3.0f * s * bend)), place.Up()};
}

}  // namespace keepfront
