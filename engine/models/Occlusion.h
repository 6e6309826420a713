#pragma once

#include "engine/core/Math.h"

#include <span>
#include <vector>

namespace keepfront {

// Tells how much sky a place on a model sees past the rest of it. The model is looked at from many sides of
// the sky, and from each the outermost surface is noted in a small picture.
class Occlusion {
public:
    static inline bool isSkipped = false;  // by tools that show nothing

    // Three corners for each triangle.
    explicit Occlusion(std::span<const Vector3> corners);

    // 1 under the open sky, 0 in the narrowest crease.
    float Open(const Vector3& place, const Vector3& normal) const;

private:
    static constexpr int Size = 64;  // points in each row of a picture

    struct View {
        Vector3 sky, side, up;     // the way to look from, and the picture's axes
        std::vector<float> outer;  // how far out the surface lies along `sky`
    };

    std::vector<View> views;
    Vector3 middle{};
    float point = 1;  // the size of a picture's point in tiles
    float ground = 0;

    Vector3 Project(const View& view, const Vector3& place) const;
    void Draw(View& view, const Vector3* corners) const;
};

}  // namespace keepfront
