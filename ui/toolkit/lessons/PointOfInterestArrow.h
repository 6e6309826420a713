#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/UiBehaviour.h"

namespace keepfront {

ENUM(ArrowDirection, Up, Down, Left, Right)

// The amber arrow of a lesson. Its tip lies where it points, and it swings back and forth along its way.
class PointOfInterestArrow : public UiBehaviour {
public:
    Ref<RectTransform> image;  // points up
    float swing = 32;
    FIELDS(image, swing)

    void SetActiveState(bool isShown) { image->GetObject().SetActive(isShown); }
    void InitArrow() { UpdateArrow({0, 0}, ArrowDirection::Up); }
    void UpdateArrow(const Vector2& position, ArrowDirection direction);

protected:
    void OnEnable() override;
    void OnDisable() override { swinging.Kill(); }

private:
    TweenHandle swinging;
};

}  // namespace keepfront
