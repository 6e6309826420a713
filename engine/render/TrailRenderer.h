#pragma once

#include "engine/render/Drawable.h"

namespace keepfront {

// Draws where its object has been a moment ago.
class TrailRenderer : public Drawable {
public:
    float time = 1;     // seconds until the end of the trail is gone
    float step = 0.1f;  // the way between two of its points
    float startWidth = 0.1f, endWidth = 0;
    Color startColor{1, 1, 1, 0}, endColor{1, 1, 1, 0};
    bool isEmitting = true;
    FIELDS(time, step, startWidth, endWidth, startColor, endColor, isEmitting, renderingLayers)

    // Forgets the way so far: for things that jump.
    void Clear() { points.clear(); }

    void AddTo(DrawList& list) const override;

protected:
    void OnEnable() override;
    void OnLateUpdate() override;

private:
    struct Point {
        Vector3 place;
        float age;
    };
    std::vector<Point> points;  // the oldest first
};

}  // namespace keepfront
