#include "engine/render/TrailRenderer.h"

#include "engine/core/Gradient.h"
#include "engine/core/Time.h"
#include "engine/render/Solids.h"

namespace keepfront {

COMPONENT(TrailRenderer)

void TrailRenderer::OnEnable() {
    Drawable::OnEnable();
    Clear();
}

void TrailRenderer::OnLateUpdate() {
    for (Point& point : points) point.age += Time::Delta();
    std::erase_if(points, [this](const Point& point) { return point.age > time; });
    Vector3 here = GetTransform().Position();
    bool moved = points.empty() || glm::distance(points.back().place, here) >= step;
    if (isEmitting && moved) points.push_back({here, 0});
}

void TrailRenderer::AddTo(DrawList& list) const {
    const Mesh* stick = StickMesh();
    for (size_t i = 0; i < points.size(); i++) {
        bool isLast = i + 1 == points.size();
        if (isLast && !isEmitting) break;
        Vector3 to = isLast ? GetTransform().Position() : points[i + 1].place;
        if (glm::distance(points[i].place, to) < 1e-4f) continue;
        float part = std::min(points[i].age / time, 1.0f);
        list.items.push_back({.mesh = stick,
                              .material = &GetMaterial(),
                              .place = Span(points[i].place, to, glm::mix(startWidth, endWidth, part)),
                              .tint = Mixed(startColor, endColor, part),
                              .layers = LayerBit(),
                              .renderingLayers = renderingLayers});
    }
}

}  // namespace keepfront
