#include "presentation/camera/CameraMovement.h"

#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "framework/save/SaveSystem.h"
#include "game/Services.h"
#include "game/data/signals/CameraControl.h"
#include "game/flow/FtueManager.h"
#include "game/meta/SettingsSaveComponent.h"
#include "presentation/camera/BackKey.h"
#include "ui/toolkit/controls/KeyReach.h"

namespace keepfront {

COMPONENT(CameraMovement)

constexpr float UsualFrame = 1.0f / 30;
constexpr float WheelStep = 0.015f;  // what one step of the wheel counts

void CameraMovement::OnWake() {
    camera = Get<Camera>();
    rig = Get<OrbitRig>();
    initialFieldOfView = camera->fieldOfView;
    targetInitialPosition = Target().Position();
    if (auto* settings = SaveSystem::GetComponent<SettingsSaveComponent>()) {
        SetPanSpeed(settings->SaveData().cameraPanSpeed);
        SetZoomSpeed(settings->SaveData().cameraZoomSpeed);
    }
}

void CameraMovement::OnEnable() {
    CameraControl& control = CameraControl::Instance();
    control.onRequestInputFreeze.Add(this, [this](bool frozen) { isFrozen = frozen; });
    control.onRetry.Add(this, [this] { ResetCamera(); });
    control.onPanSpeed.Add(this, [this](float speed) { SetPanSpeed(speed); });
    control.onZoomSpeed.Add(this, [this](float speed) { SetZoomSpeed(speed); });
    MessageRelay::Register<GameplayMobileEvent, GameplayEvent>(this);
}

void CameraMovement::OnDisable() {
    CameraControl& control = CameraControl::Instance();
    control.onRequestInputFreeze.RemoveAll(this);
    control.onRetry.RemoveAll(this);
    control.onPanSpeed.RemoveAll(this);
    control.onZoomSpeed.RemoveAll(this);
    MessageRelay::Unregister<GameplayMobileEvent, GameplayEvent>(this);
}

void CameraMovement::OnApplicationFocus(bool focused) {
    if (!focused) BackKey::PauseWhenPlaying();
}

void CameraMovement::OnApplicationPause(bool paused) {
    if (paused) BackKey::PauseWhenPlaying();
}

void CameraMovement::ResetCamera() {
    camera->fieldOfView = initialFieldOfView;
    Target().SetPosition(targetInitialPosition);
}

void CameraMovement::OnUpdate() {
    rig->headingInput = 0;
    if (!CameraControl::Instance().canUpdate) {
        // A lesson holds the view, but not the player.
        if (Input::Pressed(Key::Escape))
            FtueManager::IsActive() ? BackKey::Press() : CameraControl::Instance().onReturn();
        return;
    }
    PressKeys();
    if (isMovedAtEdges) return PanAtEdges();
    if (Input::Pressed(Key::Escape)) BackKey::Press();  // also of what is open over the rewards
    if (isFrozen) return;
    if (Input::Held(Key::F) && !FtueManager::IsHQCenterBlocked() && KeyReach::HasBoard())
        return Target().SetPosition(targetInitialPosition);
    if (Input::Pressed(Key::R)) {
        MessageRelay::Dispatch(GameplayEvent::OnKeyboardCommand, {std::string("RerollCommand")});
    }
    if (!Input::Touches().empty() || lastTouchCount > 0) return MoveWithFingers(Input::Touches());
    int turn = Input::Held(Key::E) - Input::Held(Key::Q);
    if (turn != 0 && KeyReach::HasBoard()) rig->headingInput = turnSpeed * static_cast<float>(turn);
    ZoomWithWheel();
    if (!isDragging && !Input::ButtonHeld("Mouse ScrollWheel")) return PanWithKeys();
    PanWithMouse();
}

void CameraMovement::PressKeys() {
    CameraControl& control = CameraControl::Instance();
    for (auto [key, event] : {std::pair(Key::Tab, &control.onToggleUpgrade),
                              std::pair(Key::LeftShift, &control.onToggleSpeedUp)}) {
        if (Input::Pressed(key)) (*event)(true);
        if (Input::Released(key)) (*event)(false);
    }
    if (Input::Pressed(Key::Z)) control.onToggleAutoStart();
}

void CameraMovement::ZoomWithWheel() {
    if (Input::Wheel() == 0 || EventSystem::IsPointerOverUi()) return;
    float step = Input::Axis("Mouse ScrollWheel") * WheelStep;
    camera->fieldOfView = zoomLimit.Clamp(camera->fieldOfView - UsualFrame * step * zoomSpeed * 3);
}

// The ground lies at height 0 wherever nobody has built.
Vector3 CameraMovement::GroundUnder(const Vector2& screen) const {
    Ray ray = camera->ScreenToRay(screen);
    return ray.At(-ray.origin.y / ray.direction.y);
}

// What was grabbed stays under the pointer, and glides on for one step when it is let go.
void CameraMovement::PanWithMouse() {
    if (Input::ButtonPressed("Mouse ScrollWheel")) {
        isDragging = !EventSystem::IsPointerOverUi();
        grabbed = GroundUnder(Input::MousePosition());
        lastPanOffset = {};
    } else if (isDragging) {
        isDragging = Input::ButtonHeld("Mouse ScrollWheel");
        if (isDragging) panOffset = grabbed - GroundUnder(Input::MousePosition());
        StopAtBounds(false);
        ApplyPan();
    }
}

// As fast on the screen when the view is narrow as when it is wide.
void CameraMovement::PanWithKeys() {
    float wide = (camera->fieldOfView - zoomLimit.Min()) / (zoomLimit.Max() - zoomLimit.Min());
    float step = panSpeedModifier * glm::mix(panSpeedLimit.Min(), panSpeedLimit.Max(), wide);
    Vector3 keys(Input::Axis("Horizontal"), 0, Input::Axis("Vertical"));
    if (keys != Vector3(0) && !KeyReach::HasBoard()) keys = Vector3(0);
    Vector3 way = Yaw(-rig->heading) * keys;
    panOffset = way * (step * Time::RealDelta() / UsualFrame);
    StopAtBounds(true);
    ApplyPan();
}

// A building that is dragged to the edge of the screen takes the view along.
void CameraMovement::PanAtEdges() {
    std::span<const Touch> touches = Input::Touches();
    if (touches.empty() ? !Input::MouseHeld(0) : touches.size() > 1) return;
    Vector2 size(camera->PixelSize()), band = edgeThreshold * size;
    Vector2 pointer = touches.empty() ? Input::MousePosition() : touches[0].position;
    Vector2 strength = (glm::max(pointer - (size - band), 0.0f) - glm::max(band - pointer, 0.0f)) / band;
    if (strength == Vector2(0)) return;
    float speed = glm::mix(edgeMoveSpeed.Min(), edgeMoveSpeed.Max(), std::min(glm::length(strength), 1.0f));
    panOffset = Yaw(-rig->heading) * Vector3(strength.x, 0, strength.y) * (speed * Time::RealDelta());
    StopAtBounds(true);
    Target().SetPosition(Target().Position() + panOffset);
}

void CameraMovement::StopAtBounds(bool reachBounds) {
    for (auto [axis, bounds] : {std::pair(0, boundariesX), std::pair(2, boundariesZ)}) {
        float at = Target().Position()[axis], to = at + panOffset[axis];
        bool passes = panOffset[axis] > 0 ? to > bounds.y : to < bounds.x;
        if (!passes) continue;
        float bound = panOffset[axis] > 0 ? bounds.y : bounds.x;
        panOffset[axis] = reachBounds ? bound - at : 0;
    }
}

// A jump comes from a slip of the hand, not from a wish.
void CameraMovement::ApplyPan() {
    float change = glm::distance(panOffset, lastPanOffset) / std::max(Time::RealDelta(), 0.001f);
    if (change < speedMoveThreshold) Target().SetPosition(Target().Position() + panOffset);
    lastPanOffset = panOffset;
}

}  // namespace keepfront
