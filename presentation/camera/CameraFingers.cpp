/*
 * Turns touches into camera moves: one finger pans, two turn and zoom. Both work from values
 * remembered between calls, so these are taken anew whenever the fingers change their role.
 */
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "presentation/camera/CameraMovement.h"

namespace keepfront {

void CameraMovement::MoveWithFingers(std::span<const Touch> touches) {
    if (!touches.empty() && EventSystem::IsPointerOverUi(touches[0].fingerId)) {
        isFingerBeyondUi = true;
        return;
    }
    if (touches.size() == 1) PanWithFinger(touches[0]);
    if (touches.size() == 2) TurnAndZoom(touches[0], touches[1]);
    lastTouchCount = touches.size();
}

// The place that was touched stays under the finger.
void CameraMovement::PanWithFinger(const Touch& touch) {
    // After two fingers, or a touch over the UI, the old grip no longer fits the finger, and the
    // view would jump.
    if (isFingerBeyondUi || touch.phase == TouchPhase::Began || lastTouchCount == 2) {
        grabbed = GroundUnder(touch.position);
        isFingerBeyondUi = false;
        lastPanOffset = {};
    } else if (touch.phase == TouchPhase::Moved) {
        TakeOver(false);
        panOffset = grabbed - GroundUnder(touch.position);
        StopAtBounds(true);
        ApplyPan();
    }
}

void CameraMovement::TurnAndZoom(const Touch& one, const Touch& other) {
    Vector2 apart = other.position - one.position;
    float angle = std::atan2(apart.y, apart.x) * RadiansToDegrees, spread = glm::length(apart);
    auto is = [&](TouchPhase phase) { return one.phase == phase || other.phase == phase; };
    // A finger that has just landed has nothing to compare with, so only its angle and spread are
    // noted.
    if (!is(TouchPhase::Began)) {
        if (!is(TouchPhase::Moved)) return;
        // From 179 to -179 degrees is a twist of 2, not of -358.
        float twist = std::remainder(angle - lastAngle, 360.0f);
        if (std::abs(twist) > rotationThreshold) {
            float weight = std::clamp(spread / maxDistance, 0.5f, 1.5f) * rotationSensitivity;
            rig->headingInput = -twist * weight / std::max(Time::Delta(), 0.001f);
            isTurning = true;
        }
        // As a share of the screen's height: 108 pixels further apart on 1080 make 0.1, and that
        // narrows the lens.
        float pinch = (spread - lastSpread) / static_cast<float>(camera->PixelSize().y);
        if (std::abs(pinch) > zoomThreshold) {
            TakeOver(true);
            camera->fieldOfView = BoundZoom(camera->fieldOfView - zoomSpeed * pinch * 0.25f * 0.1f);
        }
    }
    lastAngle = angle;
    lastSpread = spread;
}

}  // namespace keepfront
