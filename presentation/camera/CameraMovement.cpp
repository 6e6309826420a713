#include "presentation/camera/CameraMovement.h"

#include "engine/Application.h"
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
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(CameraMovement)

constexpr float UsualFrame = 1.0f / 30;
constexpr float Notches = 4.5f;  // of the wheel, from far to near

void CameraMovement::OnWake() {
    camera = Get<Camera>();
    rig = Get<OrbitRig>();
    initialView = {Target().Position(), camera->fieldOfView, rig->heading};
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
    control.onKeysChange.Add(this, [this](bool isRoomier) {
        if (!FtueManager::IsActive()) LeadOn(isRoomier ? Due::WhenBetter : Due::WhenHidden);
    });
    MessageRelay::Register<GameplayMobileEvent, GameplayEvent>(this);
}

void CameraMovement::OnDisable() {
    CameraControl& control = CameraControl::Instance();
    control.onRequestInputFreeze.RemoveAll(this);
    control.onRetry.RemoveAll(this);
    control.onPanSpeed.RemoveAll(this);
    control.onZoomSpeed.RemoveAll(this);
    control.onKeysChange.RemoveAll(this);
    MessageRelay::Unregister<GameplayMobileEvent, GameplayEvent>(this);
}

void CameraMovement::ResetCamera() {
    StopGliding(true);
    playersPlace.reset();
    playersZoom.reset();
    home.reset();
    givenBack.reset();
    due = Due::No;
    hasOwnView = isLandInHand = isReading = false;
    camera->fieldOfView = initialView.zoom;
    Target().SetPosition(initialView.place);
}

void CameraMovement::OnUpdate() {
    KeepHeading();
    LeadWhenCalm();
    GoOn();
    if (!Application::IsFocused() || Application::IsPaused()) BackKey::PauseWhenPlaying();
    rig->headingInput = 0;
    if (!Input::Touches().empty() || Input::MousePressed(0)) isFingerPlaying = !Input::Touches().empty();
    bool isHeld = !CameraControl::Instance().canUpdate;
    if (!Input::MouseHeld(0) || isMovedAtEdges) pressed.reset();
    if (isHeld || isFrozen || isMovedAtEdges) {
        isDragging = false;
        wheelZoom.reset();
    }
    if (Input::Pressed(Key::T) && KeyReach::HasBoard())
        MessageRelay::Dispatch(GameplayMobileEvent::OnZoneRotate);
    // Behind the curtain there is nothing to go back from.
    bool isEscape = Input::Pressed(Key::Escape) && !ViewManager::Instance().IsViewActive(ViewId::LoadingView);
    if (isHeld) {
        // A lesson holds the view, but not the player.
        if (isEscape) FtueManager::IsActive() ? BackKey::Press() : CameraControl::Instance().onReturn();
        return;
    }
    PressKeys();
    if (isMovedAtEdges) return PanAtEdges();
    if (isEscape) BackKey::Press();  // also of what is open over the rewards
    if (isFrozen) return;
    if (Input::Pressed(Key::R)) {
        Signal<GameplayEvent::OnKeyboardCommand>::Send("RerollCommand");
    }
    if (!Input::Touches().empty() || lastTouchCount > 0) return MoveWithFingers(Input::Touches());
    MoveWithKeys();
    ZoomWithWheel();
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
    if (Input::Wheel() != 0 && !EventSystem::IsPointerOverUi()) {
        TakeOver(true);
        float from = wheelZoom.value_or(camera->fieldOfView);
        float steps = Input::Axis("Mouse ScrollWheel") * zoomSpeed / 1000 / Notches;
        wheelZoom = BoundZoom(from * std::pow(zoomLimit.Max() / zoomLimit.Min(), -steps));
    }
    if (!wheelZoom) return;
    // It glides there, and what lies under the pointer stays.
    constexpr float Haste = 18;
    Vector3 before = GroundUnder(Input::MousePosition());
    float rest = std::log(*wheelZoom / camera->fieldOfView) * std::exp(-Haste * Time::RealDelta());
    bool isThere = std::abs(rest) < 0.002f;
    camera->fieldOfView = isThere ? *wheelZoom : *wheelZoom * std::exp(-rest);
    if (isThere) wheelZoom.reset();
    panOffset = before - GroundUnder(Input::MousePosition());
    StopAtBounds(true);
    Target().SetPosition(Target().Position() + panOffset);
}

// A bound stops who goes outward, and pulls nobody back.
float CameraMovement::BoundZoom(float to) const {
    float from = camera->fieldOfView;
    return std::clamp(to, std::min(zoomLimit.Min(), from), std::max(zoomLimit.Max(), from));
}

// The ground lies at height 0 wherever nobody has built.
Vector3 CameraMovement::GroundUnder(const Vector2& screen) const {
    Ray ray = camera->ScreenToRay(screen);
    return ray.At(-ray.origin.y / ray.direction.y);
}

// The wheel's button takes hold of the ground at once; the left one also clicks, and does so when it is
// drawn.
bool CameraMovement::IsGrabbed() {
    Vector2 mouse = Input::MousePosition();
    bool isOnBoard = !EventSystem::IsPointerOverUi();
    if (Input::MousePressed(0) && isOnBoard) pressed = mouse;
    if (Input::ButtonPressed("Mouse ScrollWheel")) return isOnBoard;
    return pressed && glm::distance(*pressed, mouse) > static_cast<float>(EventSystem::DragThreshold());
}

// What was grabbed stays under the pointer, and glides on for one step when it is let go.
void CameraMovement::PanWithMouse() {
    if (!isDragging) {
        lastPanOffset = {};
        isDragging = IsGrabbed();
        if (isDragging) grabbed = GroundUnder(Input::MousePosition());
        return;
    }
    isDragging = pressed || Input::ButtonHeld("Mouse ScrollWheel");
    Vector3 way = grabbed - GroundUnder(Input::MousePosition());
    if (isDragging || glm::length(way) > 1e-3f) panOffset = way;  // also when it was moved and let go at once
    if (panOffset != Vector3(0)) TakeOver(false);
    StopAtBounds(false);
    ApplyPan();
}

// As fast on the screen when the view is narrow as when it is wide.
void CameraMovement::MoveWithKeys() {
    bool isWayHome = Input::Pressed(Key::F) || Input::Pressed(Key::Home);
    int turn = Input::Held(Key::E) - Input::Held(Key::Q);
    Vector3 keys(Input::Axis("Horizontal"), 0, Input::Axis("Vertical"));
    if ((!isWayHome && turn == 0 && keys == Vector3(0)) || !KeyReach::HasBoard()) return;
    if (isWayHome && !FtueManager::IsHQCenterBlocked())
        Signal<GameplayMobileEvent::CenterCameraOnObject>::Send(Vector3(0), 0.25f, true);
    rig->headingInput = turnSpeed * static_cast<float>(turn);
    isTurning |= turn != 0;
    if (keys == Vector3(0) || isDragging) return;
    TakeOver(false);
    float wide = (camera->fieldOfView - zoomLimit.Min()) / (zoomLimit.Max() - zoomLimit.Min());
    float step = panSpeedModifier * glm::mix(panSpeedLimit.Min(), panSpeedLimit.Max(), wide);
    panOffset = Yaw(-rig->heading) * keys * (step * Time::RealDelta() / UsualFrame);
    StopAtBounds(true);
    ApplyPan();
}

// A building that is dragged to the edge of the screen takes the view along. The hand lies at the edge, too:
// there it only sets out. It stays where all land on this side is in sight.
void CameraMovement::PanAtEdges() {
    std::span<const Touch> touches = Input::Touches();
    if (touches.empty() ? !Input::MouseHeld(0) : touches.size() > 1) return;
    Vector2 size(camera->PixelSize()), band = edgeThreshold * size;
    Vector2 pointer = touches.empty() ? Input::MousePosition() : touches[0].position;
    Vector2 strength = (glm::max(pointer - (size - band), 0.0f) - glm::max(band - pointer, 0.0f)) / band;
    if (strength == Vector2(0)) hasLeftEdge = true;
    if (strength == Vector2(0) || !hasLeftEdge || !Board().Hides(Now(), strength)) return;
    TakeOver(false);
    float speed = glm::mix(edgeMoveSpeed.Min(), edgeMoveSpeed.Max(), std::min(glm::length(strength), 1.0f));
    panOffset = Yaw(-rig->heading) * Vector3(strength.x, 0, strength.y) * (speed * Time::RealDelta());
    StopAtBounds(true);
    Target().SetPosition(Target().Position() + panOffset);
}

// A bound stops who goes outward, and pulls nobody back.
void CameraMovement::StopAtBounds(bool reachBounds) {
    for (auto [axis, bounds] : {std::pair(0, boundariesX), std::pair(2, boundariesZ)}) {
        float at = Target().Position()[axis], way = panOffset[axis];
        float room = way > 0 ? std::max(bounds.y - at, 0.0f) : std::min(bounds.x - at, 0.0f);
        if (std::abs(way) > std::abs(room)) panOffset[axis] = reachBounds ? room : 0;
    }
}

// A jump comes from a slip of the hand, not from a wish; whoever goes on so soon means it.
void CameraMovement::ApplyPan() {
    float change = glm::distance(panOffset, lastPanOffset) / std::max(Time::RealDelta(), 0.001f);
    isSlip = change >= speedMoveThreshold && !isSlip;
    if (!isSlip) Target().SetPosition(Target().Position() + panOffset);
    lastPanOffset = panOffset;
}

}  // namespace keepfront
