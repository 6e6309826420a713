#pragma once

#include "dormant/lines/LineRenderers.h"
#include "dormant/lines/UIBezierSpline.h"

namespace keepfront {

// Hands the way of a spline to a line.
class UISplineRenderer : public UiBehaviour {
public:
    Ref<UILineRenderer> renderer;
    Ref<UIBezierSpline> spline;
    float resolution = 10, accuracy = 3;
    FIELDS(renderer, spline, resolution, accuracy)
    ACTIONS(UpdateRenderer)

    void UpdateRenderer();
    const EvenlySpacedTsContainer& EvenlySpacedPoints() const { return evenlySpacedPoints; }

private:
    EvenlySpacedTsContainer evenlySpacedPoints;
};

}  // namespace keepfront
