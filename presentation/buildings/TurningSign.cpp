/*
 * Turns the first "sign" found under a child of this object along with the main camera's view,
 * once a frame.
 */
#include "presentation/buildings/TurningSign.h"

#include "engine/render/Camera.h"

namespace keepfront {

COMPONENT(TurningSign)

constexpr float Lean = 18;  // degrees, toward the player

Transform* TurningSign::Find(const Transform& parent) {
    for (Transform* model : parent.Children()) {
        if (Transform* sign = model->Find("sign")) return sign;
    }
    return nullptr;
}

void TurningSign::OnLateUpdate() {
    const Camera* camera = Camera::Main();
    if (!camera) return;
    Vector3 sight = camera->GetTransform().Forward();
    // Height is dropped from the sight, so the sign leans by 18 degrees however steeply the camera
    // looks down.
    Quaternion turn = LookRotation({sight.x, 0, sight.z}) * Euler(Lean, 0, 0);
    if (Transform* sign = Find(GetTransform())) sign->SetRotation(turn);
}

}  // namespace keepfront
