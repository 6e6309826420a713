/*
 * Draws a line as one stretched stick for each pair of neighbouring points, so a single point
 * draws nothing.
 */
#include "engine/render/LineRenderer.h"

#include "engine/core/Gradient.h"
#include "engine/render/Solids.h"

namespace keepfront {

COMPONENT(LineRenderer)

void LineRenderer::AddTo(DrawList& list) const {
    if (points.size() < 2) return;
    const Mesh* stick = StickMesh();
    const Matrix& toWorld = GetTransform().ToWorld();
    // Points not `inWorld` follow the object, so they go through its matrix.
    auto at = [&](size_t i) { return inWorld ? points[i] : Vector3(toWorld * Vector4(points[i], 1)); };
    for (size_t i = 0; i + 1 < points.size(); i++) {
        // The middle of the piece, as each has one width and colour: five points make four pieces,
        // at 0.125, 0.375, 0.625 and 0.875.
        float part = (static_cast<float>(i) + 0.5f) / static_cast<float>(points.size() - 1);
        list.items.push_back({.mesh = stick,
                              .material = &GetMaterial(),
                              .place = Span(at(i), at(i + 1), glm::mix(startWidth, endWidth, part)),
                              .tint = Mixed(startColor, endColor, part),
                              .layers = LayerBit(),
                              .renderingLayers = renderingLayers});
    }
}

}  // namespace keepfront
