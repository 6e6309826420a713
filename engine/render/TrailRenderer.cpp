/*
 * Remembers where an object has been and draws that way as a chain of sticks. OnLateUpdate lets
 * points grow older, removes the old ones and adds the present place; AddTo only reads them and
 * lays a curve through them. Points stay in order of age, which the drawing relies on.
 */
#include "engine/render/TrailRenderer.h"

#include "engine/core/Gradient.h"
#include "engine/core/Time.h"
#include "engine/render/Solids.h"

#include <glm/gtx/spline.hpp>

namespace keepfront {

COMPONENT(TrailRenderer)

void TrailRenderer::OnEnable() {
    Drawable::OnEnable();
    // Otherwise a stick would lead from where the object was switched off to where it is now.
    Clear();
}

void TrailRenderer::OnLateUpdate() {
    for (Point& point : points) point.age += Time::Delta();
    std::erase_if(points, [this](const Point& point) { return point.age > time; });
    Vector3 here = GetTransform().Position();
    // The test for empty must come first, as there is no last point then.
    bool moved = points.empty() || glm::distance(points.back().place, here) >= step;
    if (isEmitting && moved) points.push_back({here, 0});
}

// A fast thing leaves one point a frame: what lies between them is a curve.
void TrailRenderer::AddTo(DrawList& list) const {
    const Mesh* stick = StickMesh();
    Vector3 here = GetTransform().Position();
    auto count = static_cast<int>(points.size());
    // Before the oldest point this repeats it, and past the newest it gives the object's present
    // place, so the curve has neighbours at both ends.
    auto at = [&](int i) { return i < count ? points[std::max(i, 0)].place : here; };
    // Three points give three stretches while emitting, the last one reaching to the object, and
    // two afterwards.
    for (int i = 0; i < count - !isEmitting; i++) {
        Vector3 from = at(i), to = at(i + 1);
        float length = glm::distance(from, to);
        if (length < 1e-4f) continue;
        float part = std::min(points[i].age / time, 1.0f);
        // With a step of 0.1, a stretch of 0.5 gets 2 pieces; short ones get 1 and long ones at
        // most 4.
        int pieces = std::clamp(static_cast<int>(length / (2 * step)), 1, 4);
        for (int piece = 1; piece <= pieces; piece++) {
            Vector3 next = glm::catmullRom(at(i - 1), at(i), at(i + 1), at(i + 2),
                                           static_cast<float>(piece) / static_cast<float>(pieces));
            list.items.push_back({.mesh = stick,
                                  .material = &GetMaterial(),
                                  .place = Span(from, next, glm::mix(startWidth, endWidth, part)),
                                  .tint = Mixed(startColor, endColor, part),
                                  .layers = LayerBit(),
                                  .renderingLayers = renderingLayers});
            from = next;
        }
    }
}

}  // namespace keepfront
