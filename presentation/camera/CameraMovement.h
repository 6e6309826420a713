#pragma once

#include "engine/render/Camera.h"
#include "engine/render/OrbitRig.h"
#include "framework/util/Ranges.h"

namespace keepfront {

// Moves the view over the board as the player wants it: arrows or letters and the held wheel move it, Q and E
// turn it round, the wheel widens and narrows it.
class CameraMovement : public Component {
public:
    float panSpeed = 0.45f;   // of the keys, in heights of the picture a second
    float turnSpeed = 90;     // degrees a second
    float zoomSpeed = 0.08f;  // part of the view for each step of the wheel
    RangeFloat zoomLimit{5, 34};
    Vector2 sceneBoundariesX{-60, 60}, sceneBoundariesZ{-60, 60};
    FIELDS(panSpeed, turnSpeed, zoomSpeed, zoomLimit, sceneBoundariesX, sceneBoundariesZ)

protected:
    void OnWake() override;
    void OnUpdate() override;

private:
    Ref<Camera> camera;
    Ref<OrbitRig> rig;
    Vector3 previousMouseWorldPosition{0};  // what was grabbed

    void PanWithKeys();
    void PanWithMouse();
    void MoveTarget(const Vector3& offset);
    Vector3 GroundUnderMouse() const;
};

}  // namespace keepfront
