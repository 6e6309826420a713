#pragma once

#include "engine/render/MeshData.h"

#include <functional>
#include <initializer_list>
#include <span>
#include <vector>

namespace keepfront {

// Convex flat faces on their way to becoming one mesh without cracks: where the corner of one face touches a
// level side of another, that side gets the corner as well.
class FlatFaces {
public:
    // Counter-clockwise as seen from outside.
    void Add(std::span<const Vector3> corners, Paint paint);
    void Add(std::initializer_list<Vector3> corners, Paint paint) { Add(std::span(corners), paint); }

    // `open` tells how much of the sky a place sees, from 0 to 1.
    using Open = std::function<float(const Vector3& place, const Vector3& normal)>;
    MeshData Sew(const Open& open) const;

private:
    struct Face {
        size_t first, count;
        Paint paint;
    };
    std::vector<Vector3> points;
    std::vector<Face> faces;
};

}  // namespace keepfront
