#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/Graphic.h"

namespace keepfront {

// A sign on a button that comes with a jump, and then sends a ring out of itself a few times. It runs on real
// time.
class ThreatReportMarker : public UiBehaviour {
public:
    Ref<RectTransform> rootTransform, haloTransform;
    Ref<Graphic> haloImage;
    float delay = 2;  // before each ring
    int32_t repetition = 5;
    Color startColor, endColor{1, 1, 1, 0};  // of the ring
    FIELDS(rootTransform, haloTransform, haloImage, delay, repetition, startColor, endColor)

    void SetActive(bool active);
    void Hide();
    void Disable() { GetObject().SetActive(false); }  // at once

protected:
    void OnDisable() override { moving.Kill(); }

private:
    TweenHandle moving;

    void Initialize();
    void Show();
    Routine PulseRepeatedly();
    void Pulse();
};

}  // namespace keepfront
