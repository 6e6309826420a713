#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/Canvas.h"

namespace keepfront {

// Comes in from a little below, and out of nothing, each time that it is enabled.
class Appearing : public UiBehaviour {
public:
    float from = -32, duration = 0.18f;
    FIELDS(from, duration)

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Vector2 place{0};
    std::optional<Vector2> shown;  // where it was put last
    TweenHandle moving;
};

}  // namespace keepfront
