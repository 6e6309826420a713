#include "presentation/camera/CameraMovement.h"

#include "engine/core/Time.h"
#include "engine/input/Input.h"

namespace keepfront {

COMPONENT(CameraMovement)

constexpr int WheelButton = 2;

void CameraMovement::OnWake() {
    camera = Get<Camera>();
    rig = Get<OrbitRig>();
}

void CameraMovement::OnUpdate() {
    camera->fieldOfView = zoomLimit.Clamp(camera->fieldOfView * (1 - zoomSpeed * Input::Wheel()));
    rig->headingInput = turnSpeed * static_cast<float>(Input::Held(Key::E) - Input::Held(Key::Q));
    if (Input::MouseHeld(WheelButton)) {
        PanWithMouse();
    } else {
        PanWithKeys();
    }
}

// As fast on the screen when the view is narrow as when it is wide.
void CameraMovement::PanWithKeys() {
    float height = 2 * rig->distance * std::tan(camera->fieldOfView / 2 * DegreesToRadians);
    Vector3 way = Yaw(-rig->heading) * Vector3(Input::Axis("Horizontal"), 0, Input::Axis("Vertical"));
    MoveTarget(way * (panSpeed * height * Time::RealDelta()));
}

// What was grabbed stays under the pointer.
void CameraMovement::PanWithMouse() {
    Vector3 pointed = GroundUnderMouse();
    if (Input::MousePressed(WheelButton)) previousMouseWorldPosition = pointed;
    MoveTarget(previousMouseWorldPosition - pointed);
}

void CameraMovement::MoveTarget(const Vector3& offset) {
    Vector3 place = rig->target->transform.Position() + offset;
    place.x = std::clamp(place.x, sceneBoundariesX.x, sceneBoundariesX.y);
    place.z = std::clamp(place.z, sceneBoundariesZ.x, sceneBoundariesZ.y);
    rig->target->transform.SetPosition(place);
}

Vector3 CameraMovement::GroundUnderMouse() const {
    Ray ray = camera->ScreenToRay(Input::MousePosition());
    return ray.At(-ray.origin.y / ray.direction.y);
}

}  // namespace keepfront
