/*
 * Estimates how open a point on a model is by comparing its depth with pictures of the model's
 * outermost surface. The constructor fits one scale to all corners, then rasterizes each triangle
 * into 16 parallel views from the upper half of the sky. Open projects a point into the same views
 * and weighs each by how squarely the face looks that way. Both go through Project, so middle and
 * point must be set before the first triangle is drawn.
 */
#include "engine/models/Occlusion.h"

#include <cmath>

namespace keepfront {

namespace {

constexpr int Views = 16;
constexpr float Reach = 0.8f;         // in tiles; what hangs higher shades nothing
constexpr float GroundReach = 0.2f;   // the ground darkens what stands on it up to here,
constexpr float GroundShade = 0.35f;  // and by so much at its foot

}  // namespace

Occlusion::Occlusion(std::span<const Vector3> corners) {
    if (isSkipped) return;
    Bounds bounds;
    if (!corners.empty()) bounds.center = corners[0];
    for (const Vector3& corner : corners) bounds.Enclose(corner);
    middle = bounds.center;
    ground = std::min(0.0f, bounds.Min().y);
    // The whole diagonal has to fit from any side, with one point of margin all round: a half
    // diagonal of 0.62 gives 1.24 / 62 = 0.02 tiles. The lower limit keeps Project from dividing
    // by zero.
    point = std::max(2 * glm::length(bounds.extents) / (Size - 2), 1e-3f);
    for (int i = 0; i < Views; i++) {
        float height = (static_cast<float>(i) + 0.5f) / Views, flat = std::sqrt(1 - height * height);
        float turn = 2.39996f * static_cast<float>(i);  // the golden angle spreads them evenly
        View view;
        view.sky = {flat * std::cos(turn), height, flat * std::sin(turn)};
        // The highest view has a height of 15.5 / 16, so it is never parallel to Up and the cross
        // product has a length.
        view.side = glm::normalize(glm::cross(view.sky, Up));
        view.up = glm::cross(view.side, view.sky);
        view.outer.assign(Size * Size, -1e9f);
        for (size_t first = 0; first + 2 < corners.size(); first += 3) Draw(view, &corners[first]);
        views.push_back(std::move(view));
    }
}

Vector3 Occlusion::Project(const View& view, const Vector3& place) const {
    Vector3 off = place - middle;
    return {glm::dot(off, view.side) / point + Size / 2, glm::dot(off, view.up) / point + Size / 2,
            glm::dot(off, view.sky)};
}

void Occlusion::Draw(View& view, const Vector3* corners) const {
    Vector3 a = Project(view, corners[0]), b = Project(view, corners[1]) - a,
            c = Project(view, corners[2]) - a;
    // Twice the signed area. Dividing both edges by it makes u and v come out positive inside for
    // either winding, so triangles facing away are drawn too.
    float area = b.x * c.y - c.x * b.y;
    if (std::abs(area) < 1e-6f) return;
    b /= area;
    c /= area;
    float left = std::min({0.0f, b.x * area, c.x * area}), right = std::max({0.0f, b.x * area, c.x * area});
    float low = std::min({0.0f, b.y * area, c.y * area}), high = std::max({0.0f, b.y * area, c.y * area});
    // Only points whose centers lie within the bounds: from 10.2 to 12.2 these are 10 and 11, with
    // centers at 10.5 and 11.5.
    int firstX = static_cast<int>(a.x + left + 0.5f), lastX = static_cast<int>(a.x + right - 0.5f);
    int firstY = static_cast<int>(a.y + low + 0.5f), lastY = static_cast<int>(a.y + high - 0.5f);
    for (int y = firstY; y <= lastY; y++) {
        for (int x = firstX; x <= lastX; x++) {
            float offX = static_cast<float>(x) + 0.5f - a.x, offY = static_cast<float>(y) + 0.5f - a.y;
            float u = offX * c.y - c.x * offY, v = b.x * offY - offX * b.y;
            if (u < 0 || v < 0 || u + v > 1) continue;
            float& outer = view.outer[static_cast<size_t>(y * Size + x)];
            // The edges' z was divided by the area as well, so it is multiplied back here.
            outer = std::max(outer, a.z + (u * b.z + v * c.z) * area);
        }
    }
}

float Occlusion::Open(const Vector3& place, const Vector3& normal) const {
    Vector3 before = place + normal * point;  // clear of the face itself
    // Starts above zero for faces that look at none of the views, which would otherwise divide by
    // zero.
    float light = 1e-3f, closed = 0;
    for (const View& view : views) {
        float weight = glm::dot(normal, view.sky);
        if (weight <= 0) continue;
        light += weight;
        Vector3 at = Project(view, before);
        int x = std::clamp(static_cast<int>(at.x), 0, Size - 1),
            y = std::clamp(static_cast<int>(at.y), 0, Size - 1);
        float above = view.outer[static_cast<size_t>(y * Size + x)] - at.z;
        // Less than a point is taken for the surface itself. Nearer cover closes more: 0.2 tiles
        // above takes 0.75 of the view's weight, 0.8 or more nothing.
        if (above > point) closed += weight * std::max(0.0f, 1 - above / Reach);
    }
    // A wall at the ground keeps 0.65 of its light and 0.1 tiles up 0.825; a face that looks
    // straight up loses nothing here.
    float foot = std::clamp(1 - (place.y - ground) / GroundReach, 0.0f, 1.0f) * std::min(1.0f, 1 - normal.y);
    return (1 - closed / light) * (1 - GroundShade * foot);
}

}  // namespace keepfront
