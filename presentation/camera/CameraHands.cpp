#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "framework/save/SaveSystem.h"
#include "game/board/ZoneManager.h"
#include "game/flow/FtueManager.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "game/meta/SettingsSaveComponent.h"
#include "game/saved/ProgressSaveComponent.h"
#include "presentation/camera/CameraMovement.h"
#include "ui/toolkit/controls/KeyReach.h"

namespace keepfront {

constexpr float UsualFrame = 1.0f / 30;
constexpr float Notches = 4.5f;  // of the wheel, from far to near

// What the player has moved himself stays so. Who only looks round while the game shows him the tiles larger,
// or has a panel open, sees afterwards what he saw before.
void CameraMovement::TakeOver(bool zooms) {
    PauseLead();
    if (glide) glide->isOnlyTurning = true;
    if (loans.Has(Loan::Panel) || (!zooms && loans.IsNearer(camera->fieldOfView))) return;
    loans.Forget();
    EndLead();
    hasOwnView = true;
}

// In this run the player sees the board from there, and the next one begins so.
void CameraMovement::KeepHeading() {
    if (!isTurning || rig->headingInput != 0) return;
    isTurning = false;
    LeadOn(Due::Anyway);
    auto* settings = SaveSystem::GetComponent<SettingsSaveComponent>();
    if (!settings) return;
    ProgressSaveComponent::Run().ViewHeading = settings->SaveData().cameraHeading = Now().heading;
    settings->SaveData().IsHeadingChosen = true;
    settings->SetDirty();
}

// -- mouse and keys ---------------------------------------------------------------------------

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
    Pan(before - GroundUnder(Input::MousePosition()));
}

// A bound stops who goes outward, and pulls nobody back. The whole board is always within it, with some room
// for keys that come up: as far as the sea reaches.
float CameraMovement::BoundZoom(float to) const {
    constexpr float Room = 1.25f, SeaEnd = 55;
    float from = camera->fieldOfView, widest = std::max(zoomLimit.Max(), from);
    if (to > widest && !ZoneManager::IsInstanceNull()) {
        float board = lead.Board().Nearest(rig->heading, zoomLimit.Min()).zoom;
        widest = std::max({widest, board, std::min(board * Room, SeaEnd)});
    }
    return std::clamp(to, std::min(zoomLimit.Min(), from), widest);
}

// The ground lies at height 0 wherever nobody has built. A pointer that leaves the window upward may meet the
// sky, where there is none.
Vector3 CameraMovement::GroundUnder(const Vector2& screen) const {
    Ray ray = camera->ScreenToRay({screen.x, std::min(screen.y, static_cast<float>(camera->PixelSize().y))});
    return ray.At(-ray.origin.y / ray.direction.y);
}

// The wheel's button takes hold of the ground at once. The left one also clicks: it does so where that became
// a drag.
void CameraMovement::PanWithMouse() {
    const Vector2 mouse = Input::MousePosition();
    const bool isOnBoard = !EventSystem::IsPointerOverUi();
    if (Input::MousePressed(0) && isOnBoard && !isReaching) pressed = mouse;
    if (Input::ButtonPressed("Mouse ScrollWheel") && isOnBoard) Grab(mouse);
    if (pressed && !grabbed) {
        const float way = glm::distance(*pressed, mouse),
                    click = static_cast<float>(EventSystem::DragThreshold());
        if (way > click) Grab(glm::mix(*pressed, mouse, click / way));
    }
    if (grabbed) Pull(mouse);
    if (!Input::MouseHeld(0)) pressed.reset();
    if (!pressed && !Input::ButtonHeld("Mouse ScrollWheel")) grabbed.reset();
}

// What was grabbed stays under the pointer. A hurried click slips a little, too, and takes nothing over.
void CameraMovement::Pull(const Vector2& pointer, int pointerId) {
    if (glm::distance(grabbed->from, pointer) > static_cast<float>(EventSystem::DragThreshold(pointerId)))
        TakeOver(false);
    Pan(grabbed->ground - GroundUnder(pointer));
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
    if (keys == Vector3(0) || grabbed) return;
    TakeOver(false);
    float wide = (camera->fieldOfView - zoomLimit.Min()) / (zoomLimit.Max() - zoomLimit.Min());
    float step = panSpeedModifier * glm::mix(panSpeedLimit.Min(), panSpeedLimit.Max(), wide);
    Pan(Yaw(-rig->heading) * keys * (step * Time::RealDelta() / UsualFrame));
}

// A building that is dragged to the edge of the screen takes the view along. The hand lies at the edge, too:
// there it only sets out. It stays where all land on this side is in sight; in a corner, each of its two
// sides counts for itself. From near, as fast on the screen as it is where a zone is looked at.
void CameraMovement::PanAtEdges() {
    std::span<const Touch> touches = Input::Touches();
    if (touches.empty() ? !Input::MouseHeld(0) : touches.size() > 1) return;
    Vector2 size(camera->PixelSize()), band = edgeThreshold * size;
    Vector2 pointer = touches.empty() ? Input::MousePosition() : touches[0].position;
    Vector2 strength = (glm::max(pointer - (size - band), 0.0f) - glm::max(band - pointer, 0.0f)) / band;
    if (strength == Vector2(0)) hasLeftEdge = true;
    if (strength == Vector2(0) || !hasLeftEdge) return;
    const BoardFit board = lead.Board();
    const Vector2 whole = strength;
    for (const Vector2& side : {Vector2(strength.x, 0), Vector2(0, strength.y)}) {
        if (!board.Hides(Seen(), side)) strength -= side;
    }
    if (strength == Vector2(0)) return;
    const float near = std::min(camera->fieldOfView / zoomTargetZone, 1.0f);
    auto way = [&](const Vector2& to) {
        float speed =
            near * glm::mix(edgeMoveSpeed.Min(), edgeMoveSpeed.Max(), std::min(glm::length(to), 1.0f));
        return Yaw(-rig->heading) * Vector3(to.x, 0, to.y) * (speed * Time::RealDelta());
    };
    // Where a bound stops the one side that is left, both go on together, if that leads nearer.
    const Vector3 wanted = way(strength);
    Vector3 free = StopAtBounds(wanted);
    if (free != wanted) free = StopAtBounds(way(whole));
    if (glm::dot(free, wanted) <= 0) return;
    TakeOver(false);
    Pan(free);
}

// A bound stops who goes outward, and pulls nobody back. Land in hand lies beside the board.
Vector3 CameraMovement::StopAtBounds(Vector3 way) const {
    const float beside = PlaceTheNewZoneContext::Instance() ? CameraLead::ZoneSide : 0;
    for (auto [axis, bounds] : {std::pair(0, boundariesX), std::pair(2, boundariesZ)}) {
        const float at = Target().Position()[axis],
                    room = std::max((way[axis] > 0 ? bounds.y - at : at - bounds.x) + beside, 0.0f);
        way[axis] = std::clamp(way[axis], -room, room);
    }
    return way;
}

// -- fingers ----------------------------------------------------------------------------------

// Once it is on the board alone, what a finger first touches of the world is held.
void CameraMovement::MoveWithFingers(std::span<const Touch> touches) {
    pressed.reset();  // the mouse no longer leads
    const bool isOverUi = EventSystem::IsPointerOverUi(touches[0].fingerId);
    if (isOverUi || touches.size() != 1) grabbed.reset();
    if (isOverUi) return;
    if (touches.size() == 1) PanWithFinger(touches[0]);
    if (touches.size() == 2) TurnAndZoom(touches[0], touches[1]);
}

void CameraMovement::PanWithFinger(const Touch& touch) {
    if (isReaching) return;
    if (!grabbed || touch.phase == TouchPhase::Began) Grab(touch.position);
    Pull(touch.position, touch.fingerId);
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) grabbed.reset();
}

// Nobody parts two fingers without twisting them a little, nor the other way round: the first of both does
// nothing.
void CameraMovement::TurnAndZoom(const Touch& one, const Touch& other) {
    isReaching = false;  // two fingers mean the board
    if (one.phase == TouchPhase::Began || other.phase == TouchPhase::Began) {
        gesture = {};
        return;
    }
    const Vector2 apart = other.position - one.position, before = apart - other.delta + one.delta,
                  slack(rotationThreshold, zoomThreshold);
    auto angle = [](const Vector2& way) { return std::atan2(way.y, way.x) * RadiansToDegrees; };
    auto counted = [&] { return gesture - glm::clamp(gesture, -slack, slack); };
    const Vector2 last = counted();
    gesture +=
        Vector2(std::remainder(angle(apart) - angle(before), 360.0f),
                (glm::length(apart) - glm::length(before)) / static_cast<float>(camera->PixelSize().y));
    const Vector2 way = counted() - last;
    if (way.x != 0) {
        float weight = std::clamp(glm::length(apart) / maxDistance, 0.5f, 1.5f) * rotationSensitivity;
        rig->headingInput = -way.x * weight / std::max(Time::RealDelta(), 0.001f);
        isTurning = true;
    }
    if (way.y != 0) {
        TakeOver(true);
        camera->fieldOfView = BoundZoom(camera->fieldOfView - zoomSpeed * way.y * 0.25f * 0.1f);
    }
}

}  // namespace keepfront
