#pragma once

#include "engine/core/Math.h"

namespace keepfront {

// Cubic curves from p0 to p3, in the plane and in space.
class CurveUtil {
public:
    template <class V>
    static V CubicBezier(float t, const V& p0, const V& p1, const V& p2, const V& p3) {
        float u = 1 - t;
        return u * u * u * p0 + 3 * u * u * t * p1 + 3 * u * t * t * p2 + t * t * t * p3;
    }

    // The direction of travel, as long as the travel is fast.
    template <class V>
    static V GetTangent(float t, const V& p0, const V& p1, const V& p2, const V& p3) {
        float u = 1 - t;
        return 3 * u * u * (p1 - p0) + 6 * u * t * (p2 - p1) + 3 * t * t * (p3 - p2);
    }

    static float ApproximateBezierLength(int segmentCount, const Vector3& p0, const Vector3& p1,
                                         const Vector3& p2, const Vector3& p3) {
        float length = 0, count = static_cast<float>(segmentCount);
        for (int i = 1; i <= segmentCount; i++) {
            length += glm::distance(CubicBezier(static_cast<float>(i - 1) / count, p0, p1, p2, p3),
                                    CubicBezier(static_cast<float>(i) / count, p0, p1, p2, p3));
        }
        return length;
    }
};

}  // namespace keepfront
