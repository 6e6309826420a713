/*
 * Samples a spline at evenly spaced parameters and hands the places to a line; each call of
 * UpdateRenderer works out the table and the places anew.
 */
#include "dormant/lines/UISplineRenderer.h"

namespace keepfront {

COMPONENT(UISplineRenderer)

void UISplineRenderer::UpdateRenderer() {
    if (!spline || !renderer || spline->points.empty()) return;
    evenlySpacedPoints = spline->CalculateEvenlySpacedTs(resolution, accuracy);
    std::vector<Vector2> places;
    for (float t : evenlySpacedPoints.evenlySpacedTs) places.push_back(spline->Evaluate(t));
    if (spline->loop) places.pop_back();  // the first one again
    renderer->SetPositions(std::move(places));
    renderer->SetLoop(spline->loop);
}

}  // namespace keepfront
